/*
 * Creates a local player's record, completes an older one, and brings its time-dependent values up
 * to date. MakeUser and AddMissingParts both go through MakeParts, because the other functions
 * here use the parts of a record without checking for null. UpdateUserInfo then refreshes pets,
 * home, perfumes and decoration in a fixed order, and `updateKind` selects some of these steps.
 * The remaining functions work on such a complete record: they count items against limits, credit
 * rewards and experience, add up buffs, and find or rate the player's rooms.
 */
#include "game/devtools/localdb/LocalPlayer.h"

#include "core/time/VtTimeSystem.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemGrade.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/PetMath.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/base/Flags.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPerfumes.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/expedition.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

namespace LocalDB {

namespace {

using Missing = std::function<void(const char* part)>;

// Adds the parts that a player's record lacks. Leaves out Timeline, because all players share one timeline.
void MakeParts(VtDBUser& user, const Missing& onMissing) {
    // A part that exists stays as it is. Only a part that had to be made is reported.
    const auto require = [&](auto& part, const char* name) {
        if (part) return;
        part.Make();
        onMissing(name);
    };
    require(user.Profile, "Profile");
    require(user.Char, "Char");
    require(user.Home, "Home");
    require(user.Inventory, "Inventory");
    require(user.ShopNpc, "ShopNpc");
    require(user.Request, "Request");
    require(user.Market, "Market");
    require(user.Friend, "Friend");
    require(user.LevelInfo, "LevelInfo");
    require(user.LastGame, "LastGame");
    require(user.PostBox, "PostBox");
    require(user.Quest, "Quest");
    require(user.GFInfo, "GFInfo");
    require(user.Achievement, "Achievement");
    require(user.GameOption, "GameOption");
    require(user.Tutorial, "Tutorial");
    // Older game versions didn't store these parts. Since it's normal for a record to lack them, onMissing isn't called
    // for them.
    user.LoginBonus.Make();
    user.LoginBonusMonthly.Make();
    user.CashPromotion.Make();
    user.InviteNPCFood.Make();
    user.Room.Make();
    user.Perfume.Make();
    user.PetHouse.Make();
    user.AvatarStorage.Make();
}

// The user id also serves as the first nickname. Without a preset row, the money fields keep the
// values of a fresh profile.
void InitProfile(VtDBProfile& profile, const Text& userId, int32_t starTreeID) {
    profile.UserID = profile.NickName = userId;
    profile.StarTreeID = starTreeID;
    profile.MainProfileUrlIdx = 1;
    for (Text* url : {&profile.ProfileUrl, &profile.Profile2Url, &profile.Profile3Url})
        *url = VtNetFunction::GetRandomProfileUrl();
    const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset();
    if (!preset) return;
    profile.Heart = preset->Heart;
    profile.Gold = preset->Gold;
    profile.Cash_Free = preset->CashFree;
    profile.Cash_Pay = preset->CashPay;
}

}  // namespace

VtDBUser MakeUser(const Text& userId, int32_t starTreeID, int32_t bodyId) {
    VtDBUser user;
    // A new record lacks every part, so there is nothing worth reporting.
    MakeParts(user, [](const char*) {});
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset()) {
        user.LevelInfo->UserLevel = preset->UserLevel;
        user.LevelInfo->UserExp = preset->UserExp;
    }
    InitProfile(*user.Profile, userId, starTreeID);
    InitChar(*user.Char, bodyId);
    InitInventory(user);
    CheckRequestItems(user, false);
    AllDefaultFieldOpen(user);
    InitAvatars(user);
    UpdateUserInfo(user, eVtDBUpdate::DecoPoint, false);  // some achievements depend on the decoration points
    // This records the items that the player has now, so it must come after InitInventory has
    // handed out the first ones.
    UpdateCollections(user);
    InitAchievements(user);
    return user;
}

void AddMissingParts(VtDBUser& user) {
    MakeParts(user, [](const char* part) {
        LogWarning(Format("A local player's record has no {0}. It starts anew.", part));
    });
    // UpdateRoomDeco uses m_Level - 1 as an index, so a level below 1 would find no decoration
    // limit.
    for (auto& [key, room] : user.Home->RoomDic) room.m_Level = std::max(1, room.m_Level);
    // If newer tables require more experience for the player's level, the player gets the missing experience.
    VtDBLevelInfo& level = *user.LevelInfo;
    // If the level now needs 1200 and the record holds 1000, the player gets 1200. A higher value
    // stays.
    level.UserExp = std::max(level.UserExp, VtNetGameData::Get().GetUserLevelInfoByLevel(level.UserLevel).resultExp);
}

// After midnight in Korea, resets the count of the day's voyages, since some voyages are free each day.
static void StartDayOfVoyages(UserVoySeasonRecord& record) {
    // Both times are turned into Korean calendar days before they are compared. A voyage at 23:30
    // is from another day at 00:10, although only 40 minutes have passed. modTime isn't changed
    // here, so code that raises todayECount must set modTime too, or the next call clears the
    // count again.
    const Date last = Date::FromUnixMilliseconds(record.modTime).UtcToKorean();
    if (last.StartOfDay() != VtTimeSystem::KstNow().StartOfDay()) record.todayECount = 0;
}

bool UpdateUserInfo(VtDBUser& user, eVtDBUpdate updateKind, bool isMyUserData) {
    VtDBDecoInfo decoration;
    LookAfterCompanion(*user.PetHouse);
    ShowCompanion(*user.Profile, *user.PetHouse);
    // UpdateHome also fills `decoration`, which ApplyDecoPoint needs below, so it has to run
    // first. The results are joined with |= and not with ||, because each update must run even if
    // an earlier one has reported a change.
    bool isChanged = UpdateHome(user, updateKind, decoration);
    isChanged |= UpdatePerfumes(*user.Perfume, updateKind);
    isChanged |= UpdatePets(*user.PetHouse, updateKind);
    if (HasFlag(updateKind, eVtDBUpdate::DecoPoint)) isChanged |= ApplyDecoPoint(user, decoration);
    if (user.VoySeasonRecord) StartDayOfVoyages(*user.VoySeasonRecord);
    // The remaining steps apply only to the player's own record, so looking at another player
    // doesn't change that player's requests or last play time.
    if (!isMyUserData) return isChanged;
    if (HasFlag(updateKind, eVtDBUpdate::RequestList)) isChanged |= CheckRequestItems(user, true);
    if (!HasFlag(updateKind, eVtDBUpdate::UpdateLoginTime)) return isChanged;
    user.Profile->LastPlayTime = VtTimeSystem::UtcNow();
    // The new play time is itself a change, whatever the other updates have reported.
    return true;
}

// Without a ModifiedInfo, changes are no longer recorded, so the next operation has to attach a
// new one if it wants a list of its own changes.
void ClearModifiedInfo(VtDBUser& user) {
    for (auto& [key, field] : user.Home->FieldDic) field.ModifiedInfo = nullptr;
    for (auto& [key, room] : user.Room->RoomDic) room.ModifiedInfo = nullptr;
    user.Inventory->ModifiedInfo = nullptr;
}

// Adds the stack, the items with keys of their own and, unless isOnlyInventory is set, the
// furniture and clothes placed in the fields of the home. With 3 in the bag and 2 placed, the
// result is 5, or 3 for the bag alone. The sum has 64 bits and is cut to INT32_MAX at the end.
int32_t GetItemCurrentCount(const VtDBUser& user, int32_t itemId, bool isOnlyInventory) {
    int64_t count = 0;
    if (const VtDBItem* stack = user.Inventory->m_InventoryItemDict.Find(itemId)) count += stack->ItemStackCount;
    for (const auto& [key, item] : user.Inventory->m_InventoryBuffItemDict) count += item.Item_ID == itemId;
    const Row<DBC_ItemData> row = DBC_ItemData::GetData(itemId, false);
    if (!isOnlyInventory && row &&
        (row->ItemType == Ref_ItemType::PLACEITEM || row->ItemType == Ref_ItemType::CLOTHITEM))
        for (const auto& [fieldKey, field] : user.Home->FieldDic)
            for (const auto& [key, object] : field.FieldObjectDic) count += object.Item_ID == itemId;
    return int32_t(std::min<int64_t>(count, INT32_MAX));
}

bool IsEnoughLimitCount(const VtDBUser& user, int32_t itemId, int32_t addCount, bool isOnlyInventory) {
    const Row<DBC_ItemData> row = DBC_ItemData::GetData(itemId, false);
    // Returning the row covers two cases: an unknown item gives false, and a known item without a
    // limit gives true.
    if (!row || !row->IsLimit) return row;
    const int32_t limit =
        VtUtil::GetItemLimitCount(user.LevelInfo->UserLevel, row->LimitCntLevelArray, row->LimitCntArray);
    // The sum is made in 64 bits so that a large addCount can't overflow. With a limit of 10 and 7
    // owned, 3 more are allowed and 4 are not.
    return limit >= int64_t(addCount) + GetItemCurrentCount(user, itemId, isOnlyInventory);
}

// Credits rewards that are plain amounts. npcId matters only for GOODFEELING, and levelUpInfo only
// for EXP.
void GetRewardValue(VtDBUser& user, ResLevelUpInfo* levelUpInfo, Ref_RewardType rewardType, int32_t value,
                    int32_t npcId) {
    switch (rewardType) {
        case Ref_RewardType::EXP:
            AddUserExp(user, value, levelUpInfo);
            break;
        case Ref_RewardType::GOLD:
            AddGold(*user.Profile, value);
            break;
        case Ref_RewardType::HEART:
            AddHeart(*user.Profile, value);
            break;
        case Ref_RewardType::CASH:
            AddCashfree(*user.Profile, value);
            break;
        case Ref_RewardType::GOODFEELING:
            AddGFExp(*user.GFInfo, npcId, value);
            break;
        // Other kinds, such as ITEM, are ignored without an error, so the caller has to handle
        // them.
        default:
            break;
    }
}

bool AddUserExp(VtDBUser& user, int32_t addExp, ResLevelUpInfo* levelUpInfo) {
    VtNetGameData& tables = VtNetGameData::Get();
    VtDBLevelInfo& level = *user.LevelInfo;
    // At the highest level nothing is added. Level and experience are set to the table's maximum,
    // which also brings down a record that lies above it.
    if (level.UserLevel >= tables.MaxUserLevel()) {
        level.UserLevel = tables.MaxUserLevel();
        level.UserExp = tables.MaxUserExp();
        return false;
    }
    const GameDataProgress::LevelGain gain = tables.GetUserLevelInfoByExp(level.UserExp, addExp);
    level.UserLevel = gain.resultLevel;
    level.UserExp = gain.resultExp;
    // The caller may pass null if it doesn't need to report a level-up.
    if (levelUpInfo) gain.AddTo(*levelUpInfo);
    return true;
}

// Both values come from the same table result, so the experience always fits the level.
void SetUserLevelWithExp(VtDBUser& user, int32_t level) {
    const GameDataProgress::UserLevelInfo info = VtNetGameData::Get().GetUserLevelInfoByLevel(level);
    user.LevelInfo->UserLevel = info.resultLevel;
    user.LevelInfo->UserExp = info.resultExp;
}

int32_t GetBuffValue(const VtDBUser& user, Ref_BuffDesc buffDesc) {
    int32_t value = GetBuffValue(*user.Char, buffDesc) + GetBuffValue(*user.Perfume, buffDesc);
    const VtDBPet* pet = user.PetHouse->PetDic.Find(user.PetHouse->EquipPetUid);
    // The pet adds its talents only while its affection is above AngryPetPoints. At exactly that
    // value it already adds nothing, and only the character and the perfumes count.
    if (!pet || pet->PetGFPoint <= AngryPetPoints) return value;
    std::vector<BuffValueInfo> talents;
    VtUtil::AddBuffValueInfo(talents, GetPetBuff(pet->PetBuffId, pet->PetEvolutionStep));
    for (const BuffValueInfo& talent : talents)
        if (talent.BuffDesc == buffDesc) value += talent.DefaultValue;
    return value;
}

VtDBField* GetFieldByUniqueKey(const VtDBUser& user, int32_t uniqueKey) {
    // Home->RoomDic knows the keys of both rooms and other fields, but their contents are stored
    // apart: rooms in user.Room, the others in Home->FieldDic. The result points into the record
    // and can be used to change it, although `user` is const.
    if (!user.Home->RoomDic.Contains(uniqueKey)) return nullptr;
    const bool isRoom = GetFieldType(*user.Home, uniqueKey) == Type_FieldType::Room;
    return (isRoom ? user.Room->RoomDic : user.Home->FieldDic).Find(uniqueKey);
}

void UpdateRoomDeco(const VtDBField& field, VtDBRoomInfo& room) {
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(room.Field_ID, false);
    if (!row || row->FieldType != Type_FieldType::Room) return;
    // The totals are built up from zero, so repeated calls don't count anything twice.
    room.m_TotalDeco = room.m_UseTileCount = 0;
    // Adds the points of one item and returns its row, so that the caller can also read the tile
    // count. An unknown item adds 0.
    const auto add = [&room](int32_t itemId) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        room.m_TotalDeco += item ? GradedDecoPoint(item->DecoPoint, itemId) : 0;
        return item;
    };
    for (const auto& [key, object] : field.FieldObjectDic) {
        // Furniture in a zone that isn't open adds neither points nor used tiles.
        if (!room.OpenZoneGroupIds.Contains(object.Zone_UniqueKey)) continue;
        if (const Row<DBC_ItemData> item = add(object.Item_ID)) room.m_UseTileCount += item->DecoPanaltyTileCnt;
    }
    for (const auto& [key, zone] : field.ZoneDic) {
        if (zone.Skin_Floor) add(zone.Skin_Floor->Item_ID);
        if (zone.Skin_Wall) add(zone.Skin_Wall->Item_ID);
    }
    // The list starts with level 1, so level 3 reads index 2. With an entry of 200, a total of 250
    // counts as 200, while m_TotalDeco keeps the 250. If the level has no entry, the limit is 0.
    const int32_t* most = row->MaxDecoPointEachLevelListArray.At(int64_t(room.m_Level) - 1);
    room.m_LimitedDeco = std::min(room.m_TotalDeco, most ? *most : 0);
}

}  // namespace LocalDB
