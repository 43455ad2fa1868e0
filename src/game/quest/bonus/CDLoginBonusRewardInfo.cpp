#include "game/quest/bonus/CDLoginBonusRewardInfo.h"

#include "core/text/ReadNumber.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "net/RewardColumns.h"

static Reward ReadReward(const auto& row) {
    const List<Reward> rewards = GetRewards(row);
    return rewards.empty() ? Reward() : rewards.front();
}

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
      isRandom(row.RewItemIdArray.size() > 1 || row.RewGfNpcIdArray.size() > 1) {}

CDLoginBonusRewardInfo::CDLoginBonusRewardInfo(const DBC_MonthlyReward& row)
    : reward(ReadReward(row)), rewardDay(row.DailyRewDay - 1), senderNpcID(row.NpcId), isEffect(row.Effect) {}
