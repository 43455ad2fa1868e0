/*
 * Reads the reward columns of a request's row, drops the kinds that a request can't give, and then
 * adds the bonuses for gold, experience and affection in place. The buff totals come through a
 * callback and the event's rates through a pointer that may be null.
 */
#include "net/RequestRewards.h"

#include "data/rules/RequestTerms.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_RewardType.h"
#include "net/RewardColumns.h"

List<Reward> GetRequestRewards(const DBC_RequestData& request, const std::function<int32_t(Ref_BuffDesc)>& sumOfBuffs,
                               const RequestBoardHotTime* event) {
    using enum Ref_BuffDesc;
    List<Reward> rewards = GetRewards(request);
    // This compares type numbers, so it drops each type numbered above REWARD_TYPE_GF.
    std::erase_if(rewards, [](const Reward& reward) { return reward.rewardType > Reward::REWARD_TYPE_GF; });
    for (Reward& reward : rewards) {
        const auto raise = [&](Ref_BuffDesc flat, Ref_BuffDesc percent, float rate) {
            const RequestTerms::Bonus bonus{sumOfBuffs(flat), sumOfBuffs(percent), rate};
            // Stores only the increase: if GetReward turns 100 into 130, statusValue stays 100 and
            // buffedValue becomes 30.
            reward.buffedValue = RequestTerms::GetReward(reward.statusValue, bonus) - reward.statusValue;
        };
        reward.gfNpcId = request.NpcId;  // affection always goes to the villager who made the request
        const auto type = Ref_RewardType(reward.rewardType);
        if (type == Ref_RewardType::GOLD)
            raise(BN_NPCREQUESTGOLD, BN_NPCREQUESTGOLD_PERCENTAGE, event ? event->rewardGoldBuffRate : 1);
        if (type == Ref_RewardType::EXP)
            raise(BN_NPCREQUESTEXP, BN_NPCREQUESTEXP_PERCENTAGE, event ? event->rewardExpBuffRate : 1);
        if (type == Ref_RewardType::GOODFEELING && event) {
            const int32_t points = RequestTerms::GetAffection(reward.gfValue, event->rewardNpcGfBuffRate);
            // std::exchange stores the raised points and returns the old ones: 10 points raised to
            // 15 leave gfValue 15 and buffedValue 5.
            reward.buffedValue = points - std::exchange(reward.gfValue, points);
        }
    }
    return rewards;
}
