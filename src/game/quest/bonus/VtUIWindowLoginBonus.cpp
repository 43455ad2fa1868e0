/*
 * Shows the days of a login bonus, plays today's animation and then opens the result window. A
 * derived window must call ShowDays before the opening animation ends, because _ShowResultEffect
 * starts then and uses today and todaysResult. The close button stays disabled until the effect is
 * over.
 */
#include "game/quest/bonus/VtUIWindowLoginBonus.h"

#include "engine/asset/Fields.h"
#include "game/quest/bonus/VtUIWindowLoginBonusResult.h"
#include "generated/enums/eVtLock.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLoginBonus, VtUIWindow, FIELD(RewardScrollView), FIELD(m_DailyRewardList), FIELD(CloseButton),
         FIELD(m_SubstateSettingTime), FIELD(m_EffectWaitTime))

void VtUIWindowLoginBonus::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetEnable(CloseButton.Get(), false);
}

void VtUIWindowLoginBonus::ShowDays(const List<CDLoginBonusRewardInfo>& days, int32_t lastDay,
                                    const std::optional<CDLoginBonusRewardResult>& result) {
    shownDays.clear();
    today = nullptr;
    todaysResult = result;
    for (const CDLoginBonusRewardInfo& day : days) {
        // With lastDay 2 and a result, days 0 and 1 are shown as received and day 2 waits for its
        // animation. Without a result, day 2 is marked at once. If lastDay is -1, no day is
        // marked.
        const bool isToday = result && day.rewardDay == lastDay;
        shownDays.push_back(std::make_shared<Slot::RewardSlotData>(day, day.rewardDay <= lastDay && !isToday));
        if (isToday) today = shownDays.back();
    }
    for (size_t i = 0; i < std::min(shownDays.size(), m_DailyRewardList.size()); ++i)
        m_DailyRewardList[i]->SetData(*shownDays[i]);
    if (!RewardScrollView) return;
    RewardScrollView->AutoSettingLayout(false, int(shownDays.size()), shownDays);
    ScrollToFirst<Slot::RewardSlotData>(RewardScrollView.Get(),
                                        [lastDay](const auto& day) { return day.reward.rewardDay == lastDay; });
}

void VtUIWindowLoginBonus::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Start(_ShowResultEffect());
}

// Looks for today's entry among the items of the list, then among the fixed slots by its place.
// Null means that there is no cell to animate.
VtUILayoutLoginBonusSlot* VtUIWindowLoginBonus::FindSlotOfToday() const {
    if (RewardScrollView)
        for (const VtUILayout::Item& item : RewardScrollView->GetLayoutItems())
            if (item->mDrawData() == today) return item->GetDrawItem<Slot>();
    const size_t place = size_t(std::ranges::find(shownDays, today) - shownDays.begin());
    return place < m_DailyRewardList.size() ? m_DailyRewardList[place].Get() : nullptr;
}

Routine VtUIWindowLoginBonus::_ShowResultEffect() {
    if (today) {
        VtUIInputLock lock(eVtLock::_LoginBonus);
        co_await Seconds(m_SubstateSettingTime);
        // The list shares this entry, so a cell that is filled again later also shows the day as
        // received.
        today->isReceived = true;
        if (Slot* slot = FindSlotOfToday()) slot->Receive();
        co_await Seconds(m_EffectWaitTime);
    }
    // This also runs when there is no day to animate; otherwise the player couldn't close the
    // window.
    VtUtil::SetEnable(CloseButton.Get(), true);
    VtUIWindowLoginBonusResult* window = VtUIWindowLoginBonusResult::Find();
    if (!window || !todaysResult) co_return;
    // The result window keeps its own copy, so todaysResult can be cleared below.
    window->SetReward(*todaysResult, {this, &VtUIWindowLoginBonus::OnResultClosed});
    window->ShowWindow();
    todaysResult.reset();
}

void VtUIWindowLoginBonus::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (RewardScrollView) RewardScrollView->ClearLayout();
    for (const Ref<Slot>& slot : m_DailyRewardList) slot->Clear();
    // The entries are dropped only after the cells that show them have been cleared.
    shownDays.clear();
    today = nullptr;
}
