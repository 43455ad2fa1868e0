// How the live service's replies change the player.
#include "core/tasks/VtTask.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/player/Wallets.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"

namespace {

using StackChanges = Box<ModifiedInfo<int32_t, UserStackItem>>;
using DressChanges = Box<ModifiedInfo<int64_t, UserDressroomItem>>;
using ObjectChanges = ModifiedInfo<int64_t, UserFieldObject>;

// Doesn't call LateUpdateInfo. The caller does that once, after its other changes are in place.
void ApplyItems(CDUser& user, const StackChanges& stacks, const DressChanges& clothes = {}) {
    user.Inventory->SetByModifiedInfo(stacks.Get());
    user.Inventory->SetByModifiedInfo(clothes.Get());
}

// Applies the parts that most replies have: the wallet, changed stacks and changed clothes.
void ApplyPurchase(CDUser& user, const Box<UserMoney>& money, const StackChanges& stacks = {},
                   const DressChanges& clothes = {}) {
    user.Profile->SetByDB(money);
    ApplyItems(user, stacks, clothes);
    // Runs last, so that it sees the new wallet and the new items together. Replies with more
    // parts to apply either do so before they call this function, or repeat its steps and put
    // their own parts before this call.
    user.LateUpdateInfo();
}

// For replies that list whole records instead of a set of changes. Each record goes into the
// inventory by itself, but LateUpdateInfo runs once, after both lists.
void ApplySetPurchase(CDUser& user, const Box<UserMoney>& money, const List<UserStackItem>& stacks,
                      const List<UserDressroomItem>& clothes) {
    user.Profile->SetByDB(money);
    for (const UserStackItem& stack : stacks) user.Inventory->SetByModifiedInfo(&stack);
    for (const UserDressroomItem& cloth : clothes) user.Inventory->SetByModifiedInfo(&cloth);
    user.LateUpdateInfo();
}

// Updates an object of the home from its record. Returns false if the record or the object is missing.
bool RefillObject(CDUser& user, const Box<UserFieldObject>& record) {
    // The id is read through the box, so an empty record has to be ruled out before the lookup.
    const auto object = record ? user.Home->GetFieldObjectByFieldObjectUniqueKey(record->id) : nullptr;
    if (object) object->SetByDB(*record, false, eModifiedOption::None);
    return object != nullptr;
}

// Presents plain records as a set of changes in which everything is added, keyed by object id,
// because the home and its fields take changes in that form.
ObjectChanges AsAdded(const List<UserFieldObject>& objects) {
    ObjectChanges changes;
    for (const UserFieldObject& object : objects) changes.added.Set(object.id, object);
    return changes;
}

void PlaceBoughtObjects(CDUser& user, const List<UserFieldObject>& objects) {
    const ObjectChanges changes = AsAdded(objects);
    // The home takes the objects before the setting of its current field is queued, so the model
    // already has them by then. Both steps get the same set of changes.
    user.Home->SetByModifiedInfo(&changes, eModifiedOption::None);
    QueueSettingField(user.Home->CurrentField(), nullptr, &changes);
}

// Unique items become separate dressroom records, while other items are added to a stack by count.
// An item without a data row is dropped.
void RewardItem(CDUser& user, const GivenReward& given) {
    if (const Box<AddingUserItemResult>& added = given.addingUserItemResult) {
        if (added->itemId == 0) return;
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(added->itemId, true);
        if (item && item->IsUnique) {
            // Each id is a piece of its own. The ids {7, 8} with itemId 300 give two dressroom
            // records, 7 and 8, both of item 300.
            for (const int64_t id : added->ids) {
                UserDressroomItem cloth;
                cloth.id = id;
                cloth.itemId = added->itemId;
                user.Inventory->SetByModifiedInfo(&cloth);
            }
        } else if (item && added->itemCnt > 0) {
            user.Inventory->AddDonateStackItem(added->itemId, added->itemCnt);
        }
    }
    // Checked apart from the item, because a reward can bring a pet without an item result.
    if (given.addedUserPetInfo) user.PetHouse->AddPet(*given.addedUserPetInfo);
}

// Updates the zone's data if the home has the field and the reply has a record. The last step,
// which tells the zone window, needs neither of them.
void RewardZone(CDUser& user, int32_t zoneId, const Box<UserZoneEx>& record) {
    if (const auto field = user.Home->GetFieldByZoneID(zoneId); field && record) {
        if (const auto zone = field->GetZone(zoneId, true)) zone->SetByDB(*field, *record);
        const ObjectChanges changes = AsAdded(record->fieldObjects);
        field->SetByModifiedInfo(&changes, eModifiedOption::None);
        // The task that sets the zone's state is added only when this field is the home's current
        // one and the player isn't in a friend's home. Otherwise only the data changes.
        if (field == user.Home->CurrentField() && ObjectManager::GetCurFieldType() != FieldType::FriendHome) {
            List<int64_t> unlocked;
            // The task gets the ids of the objects that came with the zone, not the records
            // themselves.
            for (const UserFieldObject& object : record->fieldObjects) unlocked.push_back(object.id);
            VtTask::AddTaskAtNext(std::make_shared<VtTask_SettingZoneState>(field, unlocked));
        }
    }
    // Stands outside the check above, so the window's zone data is set up even if the field or its
    // record is missing. Only a missing DBC_ZoneList row prevents it.
    if (const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(zoneId, true)) CDUIZoneOpen::Get()->InitZoneOpen(row);
}

}  // namespace

void CDUser::UpdateByCraftingMakeItem_Nimbo(const CraftItemRes& res) {
    // The level comes before ApplyPurchase, because that ends with LateUpdateInfo, which has to
    // run after all changes.
    SetLevelByReply(res.userLevel, res.userExp);
    ApplyPurchase(*this, res.money, res.modifiedStackItems, res.modifiedDressroomItems);
}

// Doesn't use ApplyPurchase, because the changed stacks go through SetByDonateModifiedInfo here
// and not through SetByModifiedInfo.
void CDUser::UpdateByReformMakeItem_Nimbo(const ReformItemRes& res) {
    Profile->SetByDB(res.userMoney);
    Inventory->SetByDonateModifiedInfo(res.modifiedUserStackItem.Get());
    LateUpdateInfo();
}

// Only the wallet is taken from this reply. The stacks and clothes keep their empty defaults.
void CDUser::UpdateByPresentGoods_Nimbo(const BuyPresentGoodsRes& res) { ApplyPurchase(*this, res.userMoney); }

// The four lucky box replies are separate types with the same three parts, so each has its own
// method with the same body. A change to one probably belongs in the others too.
void CDUser::UpdateByLuckyboxTicket_Nimbo(const BuyLuckyBoxTicketRes& res) {
    ApplyPurchase(*this, res.money, res.stackItemInventory, res.dressroomItem);
}

void CDUser::UpdateByLuckyboxFree_Nimbo(const BuyFreeLuckyBoxRes& res) {
    ApplyPurchase(*this, res.money, res.stackItemInventory, res.dressroomItem);
}

void CDUser::UpdateByLuckyboxGoods_Nimbo(const BuyLuckyBoxMoneyRes& res) {
    ApplyPurchase(*this, res.money, res.stackItemInventory, res.dressroomItem);
}

void CDUser::UpdateByLuckyBoxMPoint_Nimbo(const BuyLuckyBoxGoodsRes& res) {
    ApplyPurchase(*this, res.money, res.stackItemInventory, res.dressroomItem);
}

void CDUser::UpdateByItemUpgrade(const BeginUpgradeFieldObjectRes& res) {
    Profile->SetByDB(res.money);
    ApplyItems(*this, res.modifiedStackItems, res.modifiedDressroomItems);
    // The result is ignored, because nothing is queued for the field at this stage.
    // UpdateByItemUpgradeResult does use it.
    RefillObject(*this, res.updatedFieldObject);
    LateUpdateInfo();
}

void CDUser::UpdateByItemUpgradeResult(const CompleteUpgradeFieldObjectRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    // The wallet is taken from the reply only if isPass is set. The decoration points and the
    // object's record are applied in either case.
    if (res.isPass) Profile->SetByDB(res.money);
    // The field's setting is queued only if the object was found and has taken its new record.
    if (RefillObject(*this, res.updatedFieldObject)) QueueSettingField(Home->CurrentField(), nullptr, nullptr);
    LateUpdateInfo();
}

// Repeats the steps of ApplyPurchase instead of calling it, because a bought object or pet must
// also be in place before LateUpdateInfo.
void CDUser::UpdateByGoodsBuy(const BuyGoodsRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    Profile->SetByDB(res.money);
    Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    Inventory->SetByModifiedInfo(res.dressroomItem.Get());
    // A single object is passed as a list of one, so that it takes the same path as the objects of
    // a continuous purchase.
    if (res.fieldObject) PlaceBoughtObjects(*this, {*res.fieldObject});
    if (res.addedUserPetInfo) PetHouse->AddPet(*res.addedUserPetInfo);
    LateUpdateInfo();
}

void CDUser::UpdateByContinuousGoodsBuy(const ContinuousBuyGoodsRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    Profile->SetByDB(res.money);
    // Without this check, an empty list would still queue a setting of the current field.
    if (!res.fieldObjectList.IsNone()) PlaceBoughtObjects(*this, res.fieldObjectList);
    LateUpdateInfo();
}

void CDUser::UpdateByCashGoodsBuy(const BuyCashGoodsRes& res) {
    ApplyPurchase(*this, res.userMoney, res.modifiedStackItems, res.modifiedDressroomItems);
}

// Takes only the wallet from the reply; no items are applied here.
void CDUser::UpdateByGuildSetItems(const BuyGuildShopSetItemsRes& res) { ApplyPurchase(*this, res.money); }

void CDUser::UpdateBySetGoodsBuy(const BuySetGoodsRes& res) {
    ApplySetPurchase(*this, res.money, res.inventoryItems, res.dressroomItems);
}

void CDUser::UpdateBySeasonShopSetItems(const BuySeasonShopSetItemsRes& res) {
    ApplySetPurchase(*this, res.money, res.userStackItems, res.userDressroomItems);
}

void CDUser::UpdateByFieldEdit(const FieldEditRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    Profile->SetByDB(res.money);
    // Must come before UpdateParkingObject, which finds the garage by searching the home's fields
    // for the new key.
    Home->UpdateByFieldEdit(res);
    ApplyItems(*this, res.stackItemInventory);
    if (res.fieldObjects) UpdateParkingObject(*res.fieldObjects);
    LateUpdateInfo();
    // In a room, the client counts only that room's decoration points, so it can't check the server's total.
    if (res.decoInfo && !Home->isInRoom()) DecoCheckProcess();
}

void CDUser::UpdateByFieldEdit(const GuildFieldEditRes& res) {
    // As in the home's edit, the objects go into the model first, because UpdateGreenHouseObject
    // searches for them there. Here no wallet, items or decoration points are applied.
    Home->UpdateByFieldEdit(res);
    if (res.fieldObjects) UpdateGreenHouseObject(*res.fieldObjects);
    LateUpdateInfo();
}

void CDUser::UpdateByOpenZone(const OpenZoneRes& res) {
    Profile->SetByDB(res.money);
    Profile->SetDecoPoint(res.decoInfo);
    ApplyItems(*this, res.stackItemInventory, res.modifiedDressroomItems);
    Home->UpdateByOpenZone(res);
    LateUpdateInfo();
}

void CDUser::UpdateByFarmingHarvest(const HarvestFarmedObjectRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    Home->SetByModifiedInfo(res.fieldObjects.Get(), eModifiedOption::None);
    ApplyItems(*this, res.stackItemInventory);
    // Applied before LateUpdateInfo, like the other parts, so that the closing update works with
    // the new level.
    SetLevelByReply(res.userLevel, res.userExp);
    LateUpdateInfo();
}

void CDUser::UpdateByFarmingSelect(const SelectFarmObjectRes& res) {
    // Only the middle argument, the updated objects, is filled. Selecting what to farm neither
    // adds objects to the home nor removes them.
    Home->SetByModifiedInfo({}, res.updatedUserFieldObjects, {}, eModifiedOption::None);
    ApplyPurchase(*this, res.money, res.modifiedStackItems, res.modifiedDressroomItems);
}

void CDUser::UpdateByFarmingComplete(const CompleteFarmingObjectRes& res) {
    Home->UpdateByFarmingComplete(res);
    SetWallets(*this, res.money);
    LateUpdateInfo();
}

void CDUser::UpdateUseAmpoule(const UseAmpouleFarmObjectRes& res) {
    Home->SetByModifiedInfo({}, res.updatedUserFieldObjects, {}, eModifiedOption::None);
    ApplyItems(*this, res.stackItemInfo);
    LateUpdateInfo();
}

// Shares its reply type with UpdateFieldBuy. Nothing in the reply is tested to tell a room from a
// field, so the caller has to choose the right method.
void CDUser::UpdateRoomBuy(const BuyFieldRes& res) {
    Profile->SetByDB(res.userMoney);
    Home->AddRoomInfo(res);
    LateUpdateInfo();
}

void CDUser::UpdateFieldBuy(const BuyFieldRes& res) {
    Profile->SetByDB(res.userMoney);
    Home->AddField(res);
    LateUpdateInfo();
}

void CDUser::UpdateRoomUpgrade(const FieldUpgradeRes& res) {
    Profile->SetDecoPoint(res.decoInfo);
    Profile->SetByDB(res.money);
    ApplyItems(*this, res.stackItemInventory, res.dressroomItemInventory);
    Home->UpdateByRoomUpgrade(res);
    LateUpdateInfo();
}

void CDUser::UpdateRoomSwap(const SwapZoneRes& res) {
    Home->UpdateByRoomSwap(res);
    Profile->SetDecoPoint(res.decoInfo);
    LateUpdateInfo();
}

void CDUser::SetLevelByReply(int32_t level, int64_t exp) {
    // A level of 0 or less leaves both the level and the experience as they are, so the experience
    // from such a reply isn't applied.
    if (level > 0) LevelInfo->SetByDB(level, exp);
}

// The reward's type decides which of its fields are read. Types without a case change nothing.
// Unlike the methods for replies, this one doesn't call LateUpdateInfo itself.
void CDUser::SetByReward_Nimbo(const GivenReward& gReward) {
    if (!gReward.reward) return;
    const Reward& reward = *gReward.reward;
    switch (Ref_RewardType(reward.rewardType)) {
        case Ref_RewardType::EXP:
            // The buffed part and the base part are added together. A sum that is too large stops
            // at the limit of the type instead of turning negative.
            LevelInfo->AddUserExp(SaturatingAdd(reward.buffedValue, reward.statusValue));
            return;
        case Ref_RewardType::GOLD:
            // The first operand is widened before the addition, so the sum is worked out in 64
            // bits. 2,000,000,000 + 500,000,000 gives 2,500,000,000, which wouldn't fit into 32
            // bits.
            return Profile->AddGold(int64_t(reward.buffedValue) + reward.statusValue);
        case Ref_RewardType::HEART:
            return Profile->AddHeart(reward.statusValue);
        case Ref_RewardType::CASH:
            return Profile->AddCashFree(reward.statusValue);
        case Ref_RewardType::ITEM:
            return RewardItem(*this, gReward);
        case Ref_RewardType::GOODFEELING:
            // The manager can be null, and then this reward has no effect on the client.
            if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->AddGFExp(reward.gfNpcId, reward.gfValue);
            return;
        case Ref_RewardType::ZONE:
            return RewardZone(*this, reward.zoneId, gReward.userZoneEx);
        case Ref_RewardType::STARJEWEL:
            return Profile->AddStarJewel(reward.statusValue);
        case Ref_RewardType::MPOINT:
            return Profile->SetMPoint(Profile->MPoint() + reward.statusValue);
        case Ref_RewardType::DBADGE:
            // The setter takes a total, so the sum is worked out here. It stops at the limit of
            // the type, so a large balance can't wrap around.
            return Profile->SetBadgePoint(SaturatingAdd(Profile->BadgePoint(), reward.statusValue));
        default:
            return;
    }
}
