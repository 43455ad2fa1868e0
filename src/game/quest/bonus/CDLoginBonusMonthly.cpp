/*
 * Stores the month's rewards and today's result for the monthly window. Both SetBy functions sort
 * the rewards by day and cut the list to the length of the month, so that dayNum can serve as an
 * index into it. The reply in the developer mode also opens the window; the other one only leaves
 * its data here.
 */
#include "game/quest/bonus/CDLoginBonusMonthly.h"

#include <ranges>

#include "core/state/VtNetworkState.h"
#include "core/time/VtTimeSystem.h"
#include "game/quest/bonus/PromotionTables.h"
#include "game/quest/bonus/VtUIWindowLoginBonusMonthly.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "generated/net/localprogress.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDLoginBonusMonthly, Context)

static int32_t CountDays(int32_t year, int32_t month) {
    // The calendar handles leap years: February has 29 days in 2024 and 28 in 2025.
    return int32_t(unsigned((std::chrono::year(year) / month / std::chrono::last).day()));
}

void CDLoginBonusMonthly::SetByNimbo(const CheckInGamePromotionRes& res) {
    const Date now = VtNetworkState::CalculateServerUtcNow();
    rewardResult.reset();
    rewardInfoList.clear();
    // If the reply has no valid month, the current one in Korea counts: 16:00 UTC on January 31 is
    // already February 1 there, which gives 2.
    MonthNum = res.month >= 1 && res.month <= 12 ? res.month : now.UtcToKorean().Month();
    const UserPromotionHistory* claim = FindClaim(res.rewards, PromotionMaster::PromotionType::monthly);
    const List<PromotionReward>* table = claim ? res.dailyRewardMaster.Find(claim->promotionSeq) : nullptr;
    // MonthNum is already set at this point and the old rewards are gone, but dayNum keeps its
    // earlier value.
    if (!table || table->IsNone()) return;

    const std::vector<DayOf<PromotionReward>> days = SortByDay(*table);
    // A table of 31 rewards is cut to 30 in April. A shorter table stays as it is.
    const size_t count = std::min(days.size(), size_t(CountDays(now.Year(), MonthNum)));
    dayNum = ReadLoopDay(*claim).value_or(-1);
    if (dayNum < 0 || size_t(dayNum) >= count) dayNum = -1;
    // The day is the place after sorting, not the number in the entry, so gaps in the server's
    // numbers close up.
    for (size_t day = 0; day < count; ++day) rewardInfoList.emplace_back(*days[day].entry, int32_t(day));
    rewardResult.emplace(dayNum, claim->rewardItemId, claim->rewardAmount,
                         dayNum < 0 ? "" : GetTitle(*days[size_t(dayNum)].entry));
}

void CDLoginBonusMonthly::SetByClient(const RES_LOGINBONUSMONTHLY& res) {
    const Date now = VtTimeSystem::UtcNow();
    MonthNum = now.Month();
    // Here m_Day counts from 1, unlike in the weekly reply, where it counts from 0.
    dayNum = res.m_Day - 1;
    rewardResult.reset();
    rewardInfoList.clear();
    std::vector<Row<DBC_MonthlyReward>> rows(DBC_MonthlyReward::GetAll().begin(), DBC_MonthlyReward::GetAll().end());
    std::ranges::stable_sort(rows, {}, &DBC_MonthlyReward::DailyRewDay);
    for (const Row<DBC_MonthlyReward> row : rows | std::views::take(CountDays(now.Year(), now.Month()))) {
        const CDLoginBonusRewardInfo& day = rewardInfoList.emplace_back(*row);
        if (row->DailyRewDay != res.m_Day) continue;
        rewardResult.emplace(dayNum, res.m_ItemID, res.m_ItemAmount, row->GetRewDesc());
        // Without an item ID in the reply, the reward comes from the row.
        if (res.m_ItemID == 0) rewardResult->reward = day.reward;
    }
    if (res.m_HasReward)
        if (VtUIWindowLoginBonusMonthly* window = VtUIMode::WindowLoginBonusMonthly()) window->ShowWindow();
}
