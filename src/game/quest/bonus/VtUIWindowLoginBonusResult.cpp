/*
 * Shows a granted reward with its day and message, and tells the caller when the window closes.
 * SetReward must come before ShowWindow, because OnShowBefore reads the stored result.
 */
#include "game/quest/bonus/VtUIWindowLoginBonusResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowLoginBonusResult, VtUIWindow, FIELD(ItemIcon), FIELD(m_DayLabel), FIELD(m_MessageLabel),
         FIELD(m_ToolTipStringTrans))
HANDLERS(VtUIWindowLoginBonusResult, HANDLER(OnButton_ShowItemNamePopup))

VtUIWindowLoginBonusResult* VtUIWindowLoginBonusResult::Find() {
    return VtUIWindowOf<VtUIWindowLoginBonusResult>(eVtWindowType::LoginBonus_Result);
}

void VtUIWindowLoginBonusResult::SetReward(const CDLoginBonusRewardResult& result, Callback<> onHide) {
    m_info = result;
    _OnHideBeforeCallback = onHide;
}

void VtUIWindowLoginBonusResult::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (!m_info) return;
    // A reward without a day has -1 here and hides the label. Day 0 is shown as 1.
    const bool hasDay = m_info->rewardDay >= 0;
    VtUtil::SetActive(m_DayLabel.Get(), hasDay);
    if (hasDay)
        VtUtil::SetLabelText(m_DayLabel.Get(),
                             VtString::Get(Ref_GameString::Title_DailyReward_Result, m_info->rewardDay + 1));
    VtUtil::SetLabelText(m_MessageLabel.Get(), VtString::Get(m_info->message));
    ItemIcon->SetReward(m_info->reward);
}

void VtUIWindowLoginBonusResult::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // The callback is removed before it is called, so it runs once for each SetReward, and a new
    // one set during the call is kept.
    std::exchange(_OnHideBeforeCallback, {})();
}

void VtUIWindowLoginBonusResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The icon is cleared only now, so that it stays visible while the window closes.
    ItemIcon->Clear();
}

void VtUIWindowLoginBonusResult::OnButton_ShowItemNamePopup() {
    VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString();
    // For a login bonus, desc is usually the item's name.
    if (tooltip && m_info && m_ToolTipStringTrans)
        tooltip->ShowTooltip(m_info->desc, *m_ToolTipStringTrans, Pivot::Center, true, false);
}
