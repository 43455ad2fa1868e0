#include "game/hud/RewardWindow.h"

#include "engine/asset/Fields.h"

DESCRIBE_EMPTY(RewardWindow, VtUIWindow)

void RewardWindow::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    gains.Fly(GetNode().GetPosition());
}

void RewardWindow::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gains.LetGo();  // a forced close skips OnHideActionStart
}
