/*
 * Turns table data into Reward records in two ways. ReadRewardColumns looks up columns by name at
 * run time, so one function serves tables with different row types. MakeItemReward derives the
 * kind of reward from an item's type, and GetItemRewards applies it to a pair of lists. Item ids
 * that depend on the avatar go through GetRewardItemId.
 */
#include "net/RewardColumns.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_RewardType.h"

namespace {

// Reads the column with this name. Returns 0 if the table has no such column, or if the column lists several items to
// choose from.
int32_t Read(const Type& table, const void* row, const std::string& column) {
    void* owner = const_cast<void*>(row);
    if (const Member* number = table.Find(column, owner)) return int32_t(ReadInteger(*number->type, number->In(owner)));
    const Member* list = table.Find(column + "Array", owner);
    if (!list) return 0;
    const auto& entries = *static_cast<const List<int32_t>*>(list->In(owner));
    // An empty list also gives 0, since there is no entry to take.
    return entries.size() == 1 ? entries[0] : 0;
}

}  // namespace

List<Reward> ReadRewardColumns(const Type& table, const void* row, bool isGirl) {
    List<Reward> rewards = List<Reward>::Empty();
    for (const std::string number : {"", "1", "2", "3"}) {
        const auto read = [&](const char* column, const char* ending = "") {
            // The number goes between name and ending: for "1", read("RewItemId", "_Male") looks
            // for RewItemId1_Male.
            return Read(table, row, column + number + ending);
        };
        Reward reward;
        reward.rewardType = read("RewType");
        if (reward.rewardType == int32_t(Ref_RewardType::NONE)) continue;
        // The amount may be in RewStatusValue or in RewValue. A missing column reads as 0, so the
        // sum takes whichever exists; if a table has both, they add up. RewValue also goes into
        // itemCnt below.
        reward.statusValue = read("RewStatusValue") + read("RewValue");
        reward.itemId = read("RewItemId");
        reward.itemCnt = read("RewItemCnt") + read("RewValue");
        reward.gfNpcId = read("RewGfNpcId");
        reward.gfValue = read("RewGfValue");
        reward.zoneId = read("RewZoneId");
        reward.itemIdForMale = read("RewItemId", "_Male");
        reward.genderCheck = read("IsGenderCheck") != 0;
        // Chooses the item while genderCheck still tells whether the two differ. The flag is then
        // cleared so that a later GetRewardItemId keeps this choice, whatever its isGirl. With
        // items 10 and 20 for female and male, a male avatar's itemId becomes 20.
        reward.itemId = GetRewardItemId(reward, isGirl);
        reward.genderCheck = false;
        rewards.push_back(reward);
    }
    return rewards;
}

Reward MakeItemReward(int32_t itemId, int32_t count) {
    Reward reward;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    if (!item || count < 1) return reward;
    static const std::map<Ref_ItemType, Ref_RewardType> amounts{
        {Ref_ItemType::GETGOLDITEM, Ref_RewardType::GOLD},      {Ref_ItemType::GETCASHITEM, Ref_RewardType::CASH},
        {Ref_ItemType::GETHEARTITEM, Ref_RewardType::HEART},    {Ref_ItemType::GETEXPITEM, Ref_RewardType::EXP},
        {Ref_ItemType::GETMPOINTITEM, Ref_RewardType::MPOINT},  {Ref_ItemType::GETDBADGEITEM, Ref_RewardType::DBADGE},
        {Ref_ItemType::GETSTARJEWEL, Ref_RewardType::STARJEWEL}};
    reward.itemId = itemId;
    // These items stand for an amount: 500 units of a GETGOLDITEM become a GOLD reward with
    // statusValue 500, and itemCnt isn't set.
    if (const auto amount = amounts.find(item->ItemType); amount != amounts.end()) {
        reward.rewardType = int32_t(amount->second);
        reward.statusValue = count;
    } else if (item->ItemType == Ref_ItemType::GETGFITEM) {
        reward.rewardType = Reward::REWARD_TYPE_GF;
        reward.gfNpcId = item->GFTargetNpcId;
        reward.gfValue = count;
    } else if (item->ItemType <= Ref_ItemType::CLOTHITEM || item->GetPetId > 0) {
        // This branch depends on the numeric order of Ref_ItemType: it takes the remaining types
        // up to CLOTHITEM, and a later type only if the item gives a pet. Other items keep the
        // default rewardType, so GetItemRewards leaves them out.
        reward.rewardType = Reward::REWARD_TYPE_ITEM;
        reward.itemCnt = count;
    }
    return reward;
}

List<Reward> GetItemRewards(const List<int32_t>& itemIds, const List<int32_t>& counts) {
    List<Reward> rewards = List<Reward>::Empty();
    // The shorter list sets the limit: three ids with two counts give at most two rewards.
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i)
        if (const Reward reward = MakeItemReward(itemIds[i], counts[i]); reward.rewardType != 0)
            rewards.push_back(reward);
    return rewards;
}

int32_t GetRewardItemId(const Reward& reward, bool isGirl) {
    return reward.genderCheck && !isGirl ? reward.itemIdForMale : reward.itemId;
}
