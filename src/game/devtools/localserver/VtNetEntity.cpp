/*
 * Copies the running game's objects about the player, their items and their home into the plain
 * records used for network messages. The FromCD overloads build on one another: those for a whole
 * user or home prepare the containers and call the ones for single parts, down to one stack, zone
 * or object. Data flows one way, and the game objects are only read. Dates become Unix
 * milliseconds, and links to other objects become ids or keys, with 0 where a skin or crop is
 * absent. Containers distinguish none from empty, and the overloads that fill a dictionary do
 * nothing if it is none, so it must be made empty first.
 */
#include "game/devtools/localserver/VtNetEntity.h"

#include "game/dress/CDChar.h"
#include "game/edit/CDSkinItem.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/market/CDMarket.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"

namespace VtNetEntity {

namespace {

// Turns a container that may be none into an existing one without entries, and drops what it held.
template <class Container>
void MakeEmpty(Container& container) {
    container = Container::Empty();
}

// Writes two parallel lists: a yield of 2 of item 101 and 1 of item 205 becomes 101, 205 and 2, 1.
// Both are emptied first, so a reused record keeps no old entries and the positions always match.
void WriteYield(List<int32_t>& itemIds, List<int32_t>& amounts, const CDFarm::Yield& yield) {
    MakeEmpty(itemIds);
    MakeEmpty(amounts);
    for (const auto& [itemId, amount] : yield) {
        itemIds.push_back(itemId);
        amounts.push_back(amount);
    }
}

}  // namespace

void FromCD(Box<UserInfo>& info, const CDUser& user) {
    UserInfo& record = info.Make();
    // This has to come before the FromCD calls for stacks and clothes below, which return at once
    // for a dictionary that is none.
    MakeEmpty(record.stackItemInventory);
    MakeEmpty(record.dressroomItems);
    MakeEmpty(record.npcGoodFeelExps);
    // Unlike the containers above, quests and worn clothes are kept if the record already has
    // them. They are only made empty when there are none, as nothing here fills them.
    if (record.quests.IsNone()) MakeEmpty(record.quests);
    if (record.equipedDressroomItems.IsNone()) MakeEmpty(record.equipedDressroomItems);
    // Starts from a new DecoInfo, so nothing of an earlier one remains. Points and penalty are
    // then written into the same object.
    record.decoInfo = DecoInfo();
    user.GetCalculateDecoPoint(0, record.decoInfo.Get());
    user.GetCalculateDecoPenalty(0, record.decoInfo.Get());
    FromCD(record.profile.Make(), *user.Profile, *user.LevelInfo, *user.Char);
    FromCD(record.gameData.Make(), *user.Profile, *user.LevelInfo, *user.Inventory, *user.Tutorial);
    FromCD(record.stackItemInventory, *user.Inventory);
    FromCD(record.dressroomItems, *user.Inventory);
}

// Joins three sources: the profile gives names and pictures, the level info gives the level, and
// the character gives the looks.
void FromCD(UserProfile& record, const CDProfile& profile, const CDLevelInfo& level, const CDChar& look) {
    record.playerId = profile.UserID();
    record.nickname = profile.NickName();
    record.level = level.UserLevel();
    record.todayWord = profile.TodayMessage();
    record.profileUrl = profile.ProfileUrl();
    record.profile2Url = profile.Profile2Url();
    record.profile3Url = profile.Profile3Url();
    record.profile4Url = profile.Profile4Url();
    record.profile5Url = profile.Profile5Url();
    record.characterId = look.Char_ID();
    record.eyeColorId = look.EyeColorDataID();
    record.hairSkinId = look.HairSkinDataID();
    record.hairColorId = look.HairColorDataID();
    record.clothSkinId = look.ClothSkinDataID();
    record.bodyColorId = look.BodyColorDataID();
    record.faceSkinId = look.FaceSkinDataID();
    record.starTree = profile.StarTreeID;
    record.gender = profile.Gender();
    record.birthday = profile.Birthday.ToUnixMilliseconds();
    record.titleId = profile.TitleID;
    record.lastLoginTime = profile.LastPlayTime.ToUnixMilliseconds();
}

void FromCD(UserGameData& record, const CDProfile& profile, const CDLevelInfo& level, const CDInventory& inventory,
            const CDTutorial& tutorial) {
    record.playerId = profile.UserID();
    record.level = level.UserLevel();
    record.exp = level.UserExp();
    record.gold = profile.Gold();
    record.heart = profile.Heart();
    record.cashFree = profile.Cash_Free();
    record.cashPay = profile.Cash_Pay();
    record.retentionType = profile.RetentionType();
    record.inventoryId = inventory.InventorySlotExpandID();
    record.dressroomId = inventory.DressRoomExpandDataID();
    // The only value here that doesn't come from the arguments. The market must exist when this is
    // called, as the pointer is used without a check.
    record.userMarketId = CDMarket::Get()->CurrentMarketExpandId;
    record.foodCount = profile.TodayFoodCount();
    record.heartCount = profile.TodayHeartCount();
    record.dailyResetTime = profile.dailyResetTime;
    // The furthest state is tested first. A player who has finished everything is reported as
    // such, whatever the main room's tutorial says.
    record.completedAllTutorial = tutorial.isCompletedAllTutorial() ? UserGameData::TUTORIAL_STATE_COMPLETE_ALL
                                  : tutorial.isTutorialComplete_MainRoom()
                                      ? UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1
                                      : UserGameData::TUTORIAL_STATE_PROGRESSING;
}

void FromCD(UserMoney& record, const CDProfile& profile) {
    record.gold = profile.Gold();
    record.heart = profile.Heart();
    record.cashFree = profile.Cash_Free();
    record.cashPay = profile.Cash_Pay();
}

// The game can hold several stacks of one item, while the record has one entry per item id. Stacks
// of 99 and 20 become one entry of 119. Counts are added to entries already there, so pass an
// empty dictionary to get true totals.
void FromCD(Dict<int32_t, UserStackItem>& records, const CDInventory& inventory) {
    if (records.IsNone()) return;
    for (const auto& stack : inventory.StackItemList) {
        if (UserStackItem* known = records.Find(stack->Item_ID))
            known->count += stack->Item_Count();
        else
            FromCD(records[stack->Item_ID], *stack);
    }
}

void FromCD(Dict<int64_t, UserDressroomItem>& records, const CDInventory& inventory) {
    if (records.IsNone()) return;
    // Clothes have their own keys and are never added together. Assigning {} first resets an entry
    // that already exists, so no old values stay in it.
    for (const auto& item : inventory.UniqueItemList) FromCD(records[item->Item_UniqueKey] = {}, *item);
}

// Sets the count instead of adding to it, so it serves only for the first stack of an item; the
// dictionary overload adds the others itself.
void FromCD(UserStackItem& record, const CDInventoryStackItem& stack) {
    record.itemId = stack.Item_ID;
    record.count = stack.Item_Count();
}

void FromCD(UserDressroomItem& record, const CDInventoryUniqItem& item) {
    record.id = item.Item_UniqueKey;
    record.itemId = item.Item_ID;
    record.skinColorIdA = item.SkinColorIdA();
    record.skinColorIdB = item.SkinColorIdB();
}

// Unlike the overload for UserInfo, it empties all its lists each time, so calling it again on the
// same data doesn't double the entries.
void FromCD(Box<UserFieldData>& data, const CDUser& user) {
    UserFieldData& record = data.Make();
    MakeEmpty(record.fields);
    MakeEmpty(record.zones);
    MakeEmpty(record.velmoraFieldObjects);
    record.playerId = user.Profile->UserID();
    FromCD(&record.fields, &record.zones, &record.velmoraFieldObjects, *user.Home);
}

// A null list means that the caller doesn't want that kind of record, and it is skipped. The lists
// are only appended to, so the caller empties them first. Zones and objects of all fields end up
// in one flat list each.
void FromCD(List<UserField>* fields, List<UserZone>* zones, List<UserFieldObject>* objects, const CDHome& home) {
    for (const auto& [key, field] : home.FieldDic()) {
        if (fields) FromCD(fields->emplace_back(), *field);
        if (zones)
            for (const auto& [zoneId, zone] : field->ZoneDic) FromCD(zones->emplace_back(), *zone);
        if (objects)
            for (const auto& [clientKey, object] : field->FieldObjectDic()) FromCD(objects->emplace_back(), *object);
    }
}

void FromCD(UserField& record, const CDField& field) { record.fieldId = field.Field_ID; }

void FromCD(UserZone& record, const CDZone& zone) {
    record.zoneId = zone.Zone_ID;
    record.zoneSeq = zone.Zone_UniqueKey;
    record.fieldSeq = zone.Field_UniqueKey;
    // A zone without a floor skin gets 0, and the wall below follows the same rule.
    record.floorSkinItemId = zone.Skin_Floor ? zone.Skin_Floor->Item_ID : 0;
    record.wallSkinItemId = zone.Skin_Wall ? zone.Skin_Wall->Item_ID : 0;
}

void FromCD(UserFieldObject& record, const CDFieldObject& object) {
    record.id = object.FieldObject_UniqueKey();
    record.parentId = object.Parent_UniqueKey;
    record.zoneSeq = object.Zone_UniqueKey;
    record.itemId = object.Item_ID();
    record.upgradeTime = object.UpgradeTime.ToUnixMilliseconds();
    record.isFlip = object.isFlip;
    record.posX = object.baseTileCoord_X;
    record.posY = object.baseTileCoord_Y;

    // Holding the shared pointer keeps the crop alive while its values are read.
    const std::shared_ptr<CDFarm> farm = object.CurrentFarm();
    record.farmingDataId = farm ? farm->Farm_ID() : 0;
    record.seedTime = farm ? farm->StartTime.ToUnixMilliseconds() : 0;
    record.harvestTime = farm ? farm->CompleteTime.ToUnixMilliseconds() : 0;
    if (!farm) {
        // None, not empty, tells an object without a crop from one whose crop merely has no rare
        // items: WriteYield gives the latter empty lists.
        record.gachaRareItemIdList = record.gachaRareItemAmountList = nullptr;
        return;
    }
    WriteYield(record.gachaRareItemIdList, record.gachaRareItemAmountList, farm->RareItemDic);
    WriteYield(record.questItemIdList, record.questItemAmountList, farm->QuestItemDic);
}

}  // namespace VtNetEntity
