/*
 * Handles a button click by refreshing the daily missions' window, and does nothing while that
 * window isn't shown.
 */
#include "game/quest/missions/VtCommonBtnCtrl.h"

#include "engine/asset/Fields.h"
#include "game/quest/missions/VtUIWindowDailyMission.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtCommonBtnCtrl, Component)
HANDLERS(VtCommonBtnCtrl, HANDLER(OnClick_DailyMission))

void VtCommonBtnCtrl::OnClick_DailyMission() {
    if (VtUIWindowDailyMission* window = VtUIMode::WindowDailyMissionMain().IfShown()) window->Refresh();
}
