#include "game/hud/RewardWindow.h"

#include "engine/asset/Fields.h"

DESCRIBE_EMPTY(RewardWindow, VtUIWindow)

void RewardWindow::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    gains.Fly(GetNode().GetPosition());
}

void RewardWindow::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gains.LetGo();  // in case a forced close has skipped OnHideActionStart
}
