/*
 * Fills the monthly window from the player's CDLoginBonusMonthly.
 */
#include "game/quest/bonus/VtUIWindowLoginBonusMonthly.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLoginBonusMonthly, VtUIWindowLoginBonus, FIELD(m_MonthLabel))

void VtUIWindowLoginBonusMonthly::OnShowAfter() {
    VtUIWindowLoginBonus::OnShowAfter();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    CDLoginBonusMonthly& bonus = *me->LoginBonusMonthly;
    VtUtil::SetLabelText(m_MonthLabel.Get(), std::to_string(bonus.MonthNum));
    // The result is taken out of the bonus, so the animation plays once. If the window opens
    // again, the day is simply marked as received.
    ShowDays(bonus.rewardInfoList, bonus.dayNum, std::exchange(bonus.rewardResult, {}));
}
