/*
 * Runs the square's window with the buttons for the timeline and for going home. GoHome asks one
 * of two questions: home or villa if the parked object and the villa field both exist, else home
 * or guild hall. Answers for home or villa end in LeaveForHome, and the one for the hall in
 * VtSquareMgr, which makes its own checks.
 */
#include "game/guild/channel/VtUIWindowSquarehudGroupRT.h"

#include "data/text/VtString.h"
#include "game/guild/channel/VtSquareMgr.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowSquarehudGroupRT, VtUIWindow)
HANDLERS(VtUIWindowSquarehudGroupRT, HANDLER(OnButton_Timeline), HANDLER(GoHome))

namespace {

using enum Type_MessageBoxResult;

// Fetches the manager only when the answer comes, so an answer given after it has gone does
// nothing.
void LeaveForHome(Ref_FieldGroup group) {
    if (VtSquareMgr* square = VtSquareMgr::Get())
        square->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, group);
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

void VtUIWindowSquarehudGroupRT::OnButton_Timeline() { VtUIMode::Begin(eVtUIMode::TimeLine, VtUIMode::useWindowTask); }

void VtUIWindowSquarehudGroupRT::GoHome() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const int64_t car = me->Profile->ParkingObjectUniqueKey();
    // Both are needed: a parking key alone doesn't prove that its object is in the home, and
    // without a villa field there is nowhere to drive.
    if (!me->Home->GetFieldObjectByFieldObjectUniqueKey(car) ||
        !me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Villa))
        return GoHome_OR_Guild();
    VtString::MsgBox(Ref_MessageBox::Select_Move_Space4, [](VtUIMessageBox*, Type_MessageBoxResult answer) {
        if (answer == OkYes) LeaveForHome(Ref_FieldGroup::Home);
        if (answer == No) LeaveForHome(Ref_FieldGroup::Villa);
    });
}

void VtUIWindowSquarehudGroupRT::GoHome_OR_Guild() {
    VtString::MsgBox(Ref_MessageBox::Select_Move_Space3, [](VtUIMessageBox*, Type_MessageBoxResult answer) {
        // Max keeps the present group, whereas the villa question names Home outright, because
        // there the group is what the player chooses.
        if (answer == OkYes) LeaveForHome(Ref_FieldGroup::Max);
        if (answer == No) VtSquareMgr::GoToGuildHall();
    });
}
