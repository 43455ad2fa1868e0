#include "game/quest/bonus/CDLoginBonusRewardInfo.h"

#include "core/text/ReadNumber.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "generated/enums/Ref_RewardType.h"
#include "net/RewardColumns.h"

namespace {

// Reads a day's reward. Only the first reward in the row is used.
Reward ReadReward(auto row) {
    for (List<int32_t>* list : {&row.RewItemIdArray, &row.RewItemCntArray, &row.RewGfNpcIdArray, &row.RewGfValueArray})
        if (list->size() > 1) list->resize(1);
    const List<Reward> rewards = GetRewards(row);
    return rewards.empty() ? Reward() : rewards.front();
}

// Whether the row's reward is random. The row of a random reward lists several items or villagers, or none at all.
bool IsSurprise(const DBC_DailyReward& row) {
    if (row.RewType == Ref_RewardType::ITEM) return row.RewItemIdArray.size() != 1;
    return row.RewType == Ref_RewardType::GOODFEELING && row.RewGfNpcIdArray.size() != 1;
}

}  // namespace

CDLoginBonusRewardInfo::CDLoginBonusRewardInfo(const PromotionReward& entry, int32_t day)
    : reward(MakeItemReward(entry.rewardItemId, entry.rewardAmount)),
      rewardDay(day),
      senderNpcID(ReadNumber<int32_t>(entry.senderId).value_or(0)),
      iconID(entry.imageUrl),
      isRandom(entry.rewardItemId == 0),
      isEffect(entry.effect) {}

CDLoginBonusRewardInfo::CDLoginBonusRewardInfo(const DBC_DailyReward& row)
    : reward(ReadReward(row)),
      rewardDay(row.DailyRewDay - 1),
      senderNpcID(row.NpcId),
      iconID(row.IconId),
      isRandom(IsSurprise(row)) {}

CDLoginBonusRewardInfo::CDLoginBonusRewardInfo(const DBC_MonthlyReward& row)
    : reward(ReadReward(row)), rewardDay(row.DailyRewDay - 1), senderNpcID(row.NpcId), isEffect(row.Effect) {}
