/*
 * Handles the square's side buttons. Both handlers stop the avatar before anything opens. Leaving
 * the square can take two questions: GoHome tries the first and hands over to GoHome_OR_Guild,
 * which asks the second.
 */
#include "game/channel/VtUIWindowSquarehudGroupRT.h"

#include "game/channel/AskWhereToGo.h"
#include "game/channel/VtSquareMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/CDMainMenu.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowSquarehudGroupRT, VtUIWindow)
HANDLERS(VtUIWindowSquarehudGroupRT, HANDLER(OnButton_Timeline), HANDLER(GoHome))

namespace {

// Stops the avatar. Otherwise, the avatar could reach an object, and the object's window would open, too.
void StopWalking() {
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->StopMove();
}

}  // namespace

void VtUIWindowSquarehudGroupRT::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDMainMenu::Get());
}

void VtUIWindowSquarehudGroupRT::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    EventExecuteUpdateInfo();
}

void VtUIWindowSquarehudGroupRT::OnButton_Timeline() {
    StopWalking();
    VtUIMode::Begin(eVtUIMode::TimeLine, VtUIMode::useWindowTask);
}

void VtUIWindowSquarehudGroupRT::GoHome() {
    StopWalking();
    // A false result from AskHomeOrVilla leaves the choice open, so the question about the guild
    // hall follows. Without a square manager, neither is asked.
    if (VtSquareMgr* square = VtSquareMgr::Get(); square && !AskHomeOrVilla(*square)) GoHome_OR_Guild();
}

void VtUIWindowSquarehudGroupRT::GoHome_OR_Guild() {
    // GoToGuildHall is static, so a plain function pointer can stand for the other destination.
    if (VtSquareMgr* square = VtSquareMgr::Get())
        AskHomeOrOther(*square, Ref_MessageBox::Select_Move_Space3, &VtSquareMgr::GoToGuildHall);
}
