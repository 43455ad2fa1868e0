/*
 * Moves the game's status on when a scene has started, and runs the login scene's window. Each
 * start component registers itself as the current one on creation, and VtStartLogin::Get relies on
 * that. The login, the prologue and the home set their status only from their first frame on,
 * while VtInitGame sets it on creation if there is none yet.
 */
#include "game/startup/VtStartBase.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtCamera.h"
#include "core/state/VtGameStatus.h"
#include "core/text/VtEnum.h"
#include "engine/asset/Fields.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/startup/screens/VtUIWindowLoginMain.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtStartBase, Component)
DESCRIBE(VtStartLogin, VtStartBase, FIELD(LoginCamera), FIELD(LoginWindowTemplate), FIELD(WaitingLogPanel),
         FIELD(Music))
DESCRIBE_EMPTY(VtStartPrologue, VtStartBase)
DESCRIBE_EMPTY(VtStartRoom, VtStartBase)
DESCRIBE_EMPTY(VtStartWorldMap, VtStartBase)
DESCRIBE_EMPTY(VtInitGame, Component)
DESCRIBE(VtSceneHandler, Component, FIELD(SceneName), FIELD(LoadingOption))
HANDLERS(VtSceneHandler, HANDLER(OnLoadScene))

void VtStartBase::OnCreated() {
    ++VtStartCreatedCount;
    SetCurrentStart(this);
}

VtStartLogin* VtStartLogin::Get() {
    VtStartBase* start = CurrentStart();
    // The type check is what makes the cast valid, because the current component may belong to
    // another scene.
    return start && start->GetType().Is(type) ? static_cast<VtStartLogin*>(start) : nullptr;
}

void VtStartLogin::OnCreated() {
    VtStartBase::OnCreated();
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->Init();
    VtLocalNotificationMgr::Get().RemoveNotificationAll();
    VtCamera::ApplySafeArea(LoginCamera.Get());
    // The previous player's windows aren't destroyed until some frames later. Meanwhile, they would cover the login.
    if (VtUIGlobalWindowMgr::IsInstancing()) VtUIGlobalWindowMgr::Get()->GetNode().SetActive(false);
}

Routine VtStartLogin::_Start() {
    co_await NextFrame();
    if (LoginCamera) {
        LoginWindow = LoginWindowTemplate.GetWindow<VtUIWindowLoginMain>(LoginCamera.Get());
        co_await NextFrame();
    } else {
        // Without a camera there is no window, but the status still becomes Login.
        VtDebug::Crash_Critical_Exception("Login Camera is null");
    }
    // The logo is set before the status, because a reaction to Login may request another page,
    // which the logo would then replace.
    SetSubState(eVtUISubState::Login_Logo, false);
    VtGameStatus::Set(eVtGameStatus::Login);
}

void VtStartLogin::SetSubState(eVtUISubState subState, bool instant) {
    SubState = subState;
    const bool isShown = subState != eVtUISubState::None;
    if (WaitingLogPanel) WaitingLogPanel->SetActive(!isShown);
    // The page and the wait panel are already updated here, so a call before the window exists
    // still counts for them.
    if (!LoginWindow) return;
    if (!isShown) {
        if (LoginWindow->IsShowState()) LoginWindow->CloseWindow();
        return;
    }
    if (subState != eVtUISubState::Login_Logo) BeginMusic();
    LoginWindow->SetTargetSubState(subState);
    // A window that is already open only needs the new page.
    if (LoginWindow->IsShowState()) return;
    if (instant)
        LoginWindow->ForceShowWindow();
    else
        LoginWindow->ShowWindow();
}

void VtStartLogin::BeginMusic() {
    if (Music) Music->SetActive(true);
}

void VtStartPrologue::OnFirstFrame() { VtGameStatus::Set(eVtGameStatus::Prologue); }

void VtStartRoom::OnFirstFrame() {
    if (VtGameStatus::Get() == eVtGameStatus::LoadingLogin) return;  // a new login has begun meanwhile
    // No status yet means that no login came before, so this scene was started directly.
    const bool isStartedAlone = VtGameStatus::Get() == eVtGameStatus::None;
    VtGameStatus::Set(isStartedAlone ? eVtGameStatus::InitGame : eVtGameStatus::PlayingStart);
}

void VtInitGame::OnCreated() {
    if (VtGameStatus::Get() == eVtGameStatus::None) VtGameStatus::Set(eVtGameStatus::InitGame);
}

void VtSceneHandler::OnLoadScene() {
    const eVtSceneType scene = VtEnum::eVtSceneType_GetValue(SceneName);
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (scene != eVtSceneType::None && common) common->Loading(scene, LoadingOption);
}
