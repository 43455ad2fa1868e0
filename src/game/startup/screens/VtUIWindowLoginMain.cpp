/*
 * Switches the login pages and turns a pressed login button into a game status. A page requested
 * before the window is open waits by name in TargetSubState until OnShowActionFinish applies it.
 * The three account logins share LogInAs, while OnButton_LoginToServer goes to the platform
 * manager directly.
 */
#include "game/startup/screens/VtUIWindowLoginMain.h"

#include "core/state/VtGameStatus.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLoginMain, VtUIWindow, FIELD(SubState), FIELD(GuestLoginButtonGroup), FIELD(AppleLoginButtonGroup))
HANDLERS(VtUIWindowLoginMain, HANDLER(OnButton_LoginOrrin), HANDLER(OnButton_LoginSIWA), HANDLER(OnButton_LoginGuest),
         HANDLER(OnButton_LoginToServer))

void VtUIWindowLoginMain::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    VtUtil::SetActive(GuestLoginButtonGroup.Get(), false);
    VtUtil::SetActive(AppleLoginButtonGroup.Get(), false);
    // The page is found by its node name. If the layout has no "Input" node, the local login is
    // left out.
    if (Node* page = GetNode().Find("Input")) AddLocalLogin(*page);
}

void VtUIWindowLoginMain::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    SetSubState(TargetSubState);
}

void VtUIWindowLoginMain::SetTargetSubState(eVtUISubState state) {
    // SubState works with names, so the value is translated first. A value without a name leaves
    // the page as it is.
    const char* name = TypeOf<eVtUISubState>().NameOf(int64_t(state));
    if (!name) return;
    // Until the window is shown, the name is only stored. A later request overwrites it, so the
    // last one counts.
    if (CurUIState() == UIState::Show)
        SetSubState(name);
    else
        TargetSubState = name;
}

void VtUIWindowLoginMain::SetSubState(const std::string& stateName) {
    if (SubState) SubState->SetState(stateName);
    // Runs after the page change, so a page that switches the guest group on can't leave it
    // visible.
    VtUtil::SetActiveWithTweenPlayer(GuestLoginButtonGroup.Get(), false);
}

static void LogInAs(eVtGameStatus login) {
    // Keep this order: the network kind and the network must be in place before the new status
    // sets the login going.
    VtNetwork::Kind = eVtNetworkKind::Nimbo;
    VtNetwork::Get();  // creates it, so that requests can be sent
    VtGameStatus::Set(login);
}

void VtUIWindowLoginMain::OnButton_LoginOrrin() { LogInAs(eVtGameStatus::Login_Orrin); }
void VtUIWindowLoginMain::OnButton_LoginSIWA() { LogInAs(eVtGameStatus::Login_SIWA); }

void VtUIWindowLoginMain::OnButton_LoginGuest() {
    // The login starts only from the answer's callback, which captures nothing and so doesn't
    // depend on this window.
    VtString::MsgBox(Ref_FreeBundleString::Guest_User_Login_Ask, OnOkYes([] { LogInAs(eVtGameStatus::Login_Device); }));
}

void VtUIWindowLoginMain::OnButton_LoginToServer() {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;
    platform->InitNimbo();
    platform->DoPlatformStart(false);
}
