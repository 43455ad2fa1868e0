#include "game/hud/VtUIWindowPanelhudGroupLT.h"

#include "engine/asset/Fields.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonusRetention.h"
#include "game/quest/book/CDQuest.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

DESCRIBE(VtUIWindowPanelhudGroupLT, VtUIWindow, FIELD(buttonAlign))

void VtUIWindowPanelhudGroupLT::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    const CDUser* me = CDUser::Mine();
    if (me && me->Quest->QuestRetentionIconShow() && me->Quest->RetentionQuestEndTimer)
        me->Quest->RetentionQuestEndTimer->UpdateTimeText();
}

void VtUIWindowPanelhudGroupLT::ShowDailyMissionIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->SetDailyMissionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ShowLoginBonusRetentionIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->LoginBonusRetention->SetLoginBonusRetentionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ShowRetentionQuestIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->Quest->SetQuestRetentionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ReAlign() {
    if (buttonAlign) buttonAlign->ReAlign();
}
