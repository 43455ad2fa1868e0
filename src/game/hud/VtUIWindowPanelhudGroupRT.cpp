/*
 * Refreshes the event widget after the window is shown and passes the arrow's state on to it, if
 * the layout has one.
 */
#include "game/hud/VtUIWindowPanelhudGroupRT.h"

#include "engine/asset/Fields.h"
#include "game/quest/book/VtUIWindowWidgetEventQuest.h"

DESCRIBE(VtUIWindowPanelhudGroupRT, VtUIWindow, FIELD(eventQuest))

void VtUIWindowPanelhudGroupRT::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (eventQuest) eventQuest->UpdatrEventQuest();
}

void VtUIWindowPanelhudGroupRT::SetEventQuestArrow(bool bol) {
    if (eventQuest) eventQuest->SetEventQuestArrow(bol);
}
