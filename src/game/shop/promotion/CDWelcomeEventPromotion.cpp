/*
 * Keeps the steps of the welcome event and decides which one can be claimed. SetByNimbo rebuilds
 * the list from the server's reply, then SetAbility marks the claimable step, and the HUD widget
 * is refreshed. After a claim, SetWelcomePromotionEachReward updates just the claimed step. The
 * next step opens once a new game day has begun since the last claim.
 */
#include "game/shop/promotion/CDWelcomeEventPromotion.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/text/ReadNumber.h"
#include "core/time/VtUtilTime.h"
#include "game/hud/VtUIWindowPanelhudGroupRT.h"
#include "game/quest/book/VtUIWindowWidgetEventQuest.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDWelcomeEventPromotion, Context)

namespace {

VtUIWindowWidgetEventQuest* FindHudWidget() {
    const VtUIWindowPanelhudGroupRT* hud = VtUIMode::WindowPanelhudGroupRT();
    return hud ? hud->eventQuest.Get() : nullptr;
}

// A game day begins at the daily reset.
Date GameDayOf(Date korean) {
    // Moves the time back by the reset hour before cutting it to the day. With a reset at 4, 03:00
    // on the 5th becomes 23:00 on the 4th and belongs to the 4th, while 04:00 belongs to the 5th.
    return (korean - std::chrono::hours(VtServerConstants::Get().DAILY_RESET_TIME())).StartOfDay();
}

}  // namespace

void CDWelcomeEventPromotion::SetByNimbo(const GetWelcomeEventPromotionRes& res) {
    if (res.promotionRewards.IsNone()) return;
    m_rewardInfoList.clear();
    // -1 means that nothing has been claimed yet, or that the text isn't a number.
    m_lastRewardCondition = ReadNumber<int32_t>(res.lastRewardCondition).value_or(-1);
    for (const PromotionReward& reward : res.promotionRewards) {
        CDWelcomeEventPromotionRewardInfo& step =
            *m_rewardInfoList.emplace_back(std::make_shared<CDWelcomeEventPromotionRewardInfo>());
        step.m_ItemID = reward.rewardItemIds;
        step.m_Amount = reward.rewardAmounts;
        const std::optional<int32_t> condition = ReadNumber<int32_t>(reward.rewardCondition);
        // The step stays in the list with the condition -1, so later steps keep their positions.
        // SetAbility never makes it claimable.
        if (!condition) continue;
        step.m_Comdition = *condition;
        // Steps are claimed in order, so a last condition of 2 marks 0, 1 and 2 as claimed.
        step.m_Complete = m_lastRewardCondition >= *condition;
        for (const UserPromotionHistory& claim : res.dailyRewardHistory)
            if (ReadNumber<int32_t>(claim.rewardCondition) == condition)
                step.m_RegTime = std::max(step.m_RegTime, claim.regTime);
    }
    // Needs the conditions, claim times and m_Complete of the whole list, so it runs after the
    // loop.
    SetAbility();

    VtUIWindowWidgetEventQuest* widget = FindHudWidget();
    if (!widget) return;
    if (res.dailyRewardHistory.IsNone() && res.lastRewardCondition.empty()) widget->SetEventQuestArrow(true);
    widget->UpdatrEventQuest();
}

void CDWelcomeEventPromotion::SetAbility() {
    const bool isNewDay = IsNewDaySinceLastClaim();
    for (const Step& step : m_rewardInfoList) {
        const bool isNext = isNewDay && step->m_Comdition == m_lastRewardCondition + 1;
        // The first step has no earlier claim to wait for. With m_lastRewardCondition at -1,
        // isNewDay is false, and this is the only way to open step 0.
        const bool isFirst = step->m_Comdition == 0 && step->m_RegTime == 0;
        step->m_Ability = !step->m_Complete && (isNext || isFirst);
    }
}

bool CDWelcomeEventPromotion::IsNewDaySinceLastClaim() const {
    // The condition serves as an index below, which relies on step n standing at position n in the
    // list. Values outside the list count as no new day.
    if (m_lastRewardCondition < 0 || m_lastRewardCondition >= std::ssize(m_rewardInfoList)) return false;
    const Date claimed = VtUtil::UnixTimeStampToKstTime(m_rewardInfoList[m_lastRewardCondition]->m_RegTime);
    return GameDayOf(VtNetworkState::CalculateServerKstNow()) > GameDayOf(claimed);
}

void CDWelcomeEventPromotion::SetWelcomePromotionEachReward(const CheckWelcomeEventPromotionRes& res) {
    if (res.rewards.IsNone()) return;
    if (VtUIWindowWidgetEventQuest* widget = FindHudWidget()) widget->SetEventQuestArrow(false);
    const std::optional<int32_t> condition =
        res.rewards.empty() ? std::nullopt : ReadNumber<int32_t>(res.rewards.front().rewardCondition);
    if (!condition) return;
    // The next step stays closed without a call to SetAbility, because it needs a new game day
    // after this claim.
    m_lastRewardCondition = *condition;
    for (const Step& step : m_rewardInfoList) {
        if (step->m_Comdition != *condition) continue;
        step->SetWelcomePromotionEachReward();
        // The list can't be empty here, since the condition was read from its first entry.
        step->m_RegTime = std::ranges::max_element(res.rewards, {}, &UserPromotionHistory::regTime)->regTime;
    }
}

bool CDWelcomeEventPromotion::HasAbleReward() const {
    return std::ranges::any_of(m_rewardInfoList, &CDWelcomeEventPromotionRewardInfo::m_Ability);
}
