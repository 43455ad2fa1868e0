/*
 * Keeps the rewards for returning players and decides whether their icon is shown. The check-in
 * reply brings today's reward, while the list of today's promotions brings the end time and the
 * claims so far. Both can replace rewardInfoList and lastRewardDay.
 */
#include "game/quest/bonus/CDLoginBonusRetention.h"

#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "game/quest/bonus/PromotionTables.h"

DESCRIBE(CDLoginBonusRetention, Context, OBSERVED(LoginBonusRetentionIconShow), OBSERVED(NpcName))

using enum PromotionMaster::PromotionType;

static List<CDLoginBonusRewardInfo> ReadDays(const List<PromotionReward>& table) {
    List<CDLoginBonusRewardInfo> days;
    // The number in the entry is kept as the day, so gaps remain: 0 and 2 stay 0 and 2.
    for (const auto& [day, reward] : SortByDay(table)) days.emplace_back(*reward, day);
    return days;
}

void CDLoginBonusRetention::SetByNimbo(const CheckInGamePromotionRes& res) {
    rewardResult.reset();
    const UserPromotionHistory* claim = FindClaim(res.rewards, monthlyExtra);
    const List<PromotionReward>* table = claim ? res.dailyRewardMaster.Find(claim->promotionSeq) : nullptr;
    if (table) {
        rewardInfoList = ReadDays(*table);
        const std::optional<int32_t> today = ReadNumber<int32_t>(claim->rewardCondition);
        // A day that isn't in the list gives no result, and lastRewardDay stays as it was.
        if (today && std::ranges::count(rewardInfoList, *today, &CDLoginBonusRewardInfo::rewardDay) > 0) {
            lastRewardDay = *today;
            rewardResult.emplace(*today, claim->rewardItemId, claim->rewardAmount, "");
        }
    }
    // A reply without a claim leaves the earlier list in place, and so the icon stays.
    SetLoginBonusRetentionIconShow(!rewardInfoList.empty());
}

void CDLoginBonusRetention::SetByNimbo(const GetTodayInGamePromotionsRes& res) {
    // If no such promotion is running, the time is already up.
    expireTime = VtTimeSystem::UtcNow();
    const auto running = std::ranges::find(res.promotionMasters, monthlyExtra, &PromotionMaster::promotionType);
    SetLoginBonusRetentionIconShow(running != res.promotionMasters.end());
    if (running == res.promotionMasters.end()) return;
    expireTime = VtUtil::UnixTimeStampToDateTime(running->endTime);
    rewardInfoList = ReadDays(running->promotionRewards);
    lastRewardDay = rewardResult ? rewardResult->rewardDay : -1;
    // The claims come in ascending order, so the highest day wins: claims for 0, 2 and 1 give 2.
    for (const auto& [day, claim] : SortByDay(res.userPromotionHistories))
        if (claim->promotionSeq == running->promotionSeq) lastRewardDay = day;
}
