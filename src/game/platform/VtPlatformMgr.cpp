/*
 * Takes the player through the platform's session: start or resume, login, connection to the game
 * server, and logout, with questions to the player when a step fails. Routines make an
 * asynchronous call and poll for its answer, while Status tells the others how far the session has
 * come; a login, for example, waits while a start is at Ready. A remembered account and a login by
 * button end in the same success path, which sets the network identity and moves the game on to
 * the version check.
 */
#include "game/platform/VtPlatformMgr.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/state/VtGameStatus.h"
#include "engine/base/Format.h"
#include "engine/scene/Clock.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/platform/PlatformAnswer.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/startup/VtStartBase.h"
#include "game/startup/VtUIRootSplash.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtPlatformMgr, Component)

const VtGameReset VtPlatformMgr::reset(VtGameReset::Application, [] {
    // Both fields are static, so creating a new manager wouldn't reset them.
    PlatformSuccessCount = 0;
    IsGoogleGameLoginProcess = false;
});

namespace {

// Does nothing while the login screen doesn't exist, so the routines can call it at any time.
void ShowLoginScreen(eVtUISubState subState) {
    if (VtStartLogin* screen = VtStartLogin::Get()) screen->SetSubState(subState, false);
}

const char* NameOf(PzIdpCode code) {
    switch (code) {
        case PzIdpCode::Guest:
            return "Guest";
        case PzIdpCode::Orrin:
            return "Orrin";
        case PzIdpCode::SigninWithApple:
            return "SigninWithApple";
    }
    return "";
}

}  // namespace

void VtPlatformMgr::OnCreated() { PauseStartTime = Date(Clock::UtcTicks()); }

void VtPlatformMgr::OnQuit() { VtGameServer::DisconnectGameServer(); }

// Leaves IsPlatformStarted alone, so the next start resumes the session unless InitNimbo is called
// too.
void VtPlatformMgr::Init() {
    VtNetwork::Kind = eVtNetworkKind::None;
    InfoDeskOption = {};
    isOptionRead = false;
    CurrentWaitKind = eWaitKind::None;
    Status = eStatus::None;
    ForgetPlayer();
    // Removes the open questions and stops the routines of the previous login.
    questions.clear();
    platformStart.Stop();
    resume.Stop();
    isResumeDue = IsPauseToReConnectCheckMode = false;
}

// Clears the player's ids and friends, so that the next account doesn't get them.
void VtPlatformMgr::ForgetPlayer() {
    serverPlayerId = {};
    orrinUserId = siwaUserId = deviceUserId = 0;
    currentPlayerId = currentuuid = currentnickname = "";
    _messagedOrrinUser.reset();
    registeredOrrinFriendPlayerList = {};
    notFollowOrrinFriendPlayerIdList.clear();
    // At 0, the next account's first level is only stored, and not reported as a change from the
    // previous account's level.
    prevLevel = 0;
}

bool VtPlatformMgr::IsAuthorized() const {
    // The answer is kept for one frame. Code that changes the login sets authorizedFrame to -1, so
    // that the next call asks the session again even within the same frame.
    if (authorizedFrame != Clock::FrameNumber()) {
        authorizedFrame = Clock::FrameNumber();
        isAuthorized = Services::Get().session->IsLoggedIn();
    }
    return isAuthorized;
}

void VtPlatformMgr::DoPlatformStart(bool showSplash) {
    if (showSplash) ShowLoginScreen(eVtUISubState::None);
    StartPlatform(false);
}

void VtPlatformMgr::StartPlatform(bool retry) {
    const VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    // Refuses a second start while the first still holds its lock, and reports it.
    if (common && common->IsGlobalInputLock(eVtLock::_PlatformStart)) {
        VtUtil::Crash_Exception("VtPlatformMgr._PlatformStart", "IsGlobalInputLock(eVtLock._PlatformStart) = true", 2);
        return;
    }
    platformStart.Stop();  // an earlier start may still run: StopAllWork clears its lock, but doesn't stop it
    platformStart = Start(_PlatformStart(retry));
}

Routine VtPlatformMgr::_PlatformStart(bool retry) {
    // An optional, so that the lock can be released before the routine ends.
    std::optional<VtUIPlatformWait> wait(eVtLock::_PlatformStart);
    CurrentIDPCode = eIDPCode::None;
    Status = eStatus::Ready;
    co_await EndOfFrame();
    co_await RealSeconds(retry ? RetryWaitSeconds : NormalWaitSeconds);

    PzSession& session = *Services::Get().session;
    // Remembered here, because IsPlatformStarted is set to true below, before the choice between
    // resume and start is needed again.
    const bool isRestart = IsPlatformStarted;
    PlatformAnswer<bool> answer;
    const double calledAt = Clock::RealTime();
    if (isRestart)
        session.Resume(answer);
    else
        session.Start(answer);
    const std::string report =
        Format("VtPlatformMgr._PlatformStart [ QvApplication.{0} TimeOut ] ", isRestart ? "Resume" : "Start");
    bool isLate = false;
    while (!answer) {
        co_await NextFrame();
        // Being late never ends the wait; it is only reported, once. An answer after 14 seconds
        // gives one report just after 10 seconds and another, with the result, when the answer
        // arrives.
        if (isLate || Clock::RealTime() - calledAt <= ReportAfterSeconds) continue;
        isLate = true;
        VtUtil::Crash_Exception(report + Format("successCount = {0}", PlatformSuccessCount));
    }
    if (isLate)
        VtUtil::Crash_Exception(report + Format("isSuccess = {0}, successCount = {1}, WaitSeconds = {2}",
                                                answer->isSuccess, PlatformSuccessCount, Clock::RealTime() - calledAt));
    // Releases the lock before the result is handled, so that the login screen or a question can
    // take input.
    wait.reset();

    if (answer->isSuccess) {
        Status = eStatus::Start;
        IsPlatformStarted = true;
        // Must come before Success_PlatformLogin, which connects to the game server, so that the
        // listener doesn't miss the first change of state.
        VtGameServer::RegisterGameServerConnectionListener({this, &VtPlatformMgr::GameServer_Connection_Listener});
        const auto player = session.GetCurrentPlayer();
        // Only Start answers whether the account is remembered. After a resume, the session itself
        // is asked.
        const bool isRemembered = isRestart ? session.IsLoggedIn() : answer.Value();
        if (isRemembered && player && player->idpProfile)
            Success_PlatformLogin();
        else
            ShowLoginScreen(eVtUISubState::Login_Orrin);
    } else {
        Failed_PlatformStart(answer->code, answer->description);
    }
    VtUIRootSplash::DestroySplash();
}

void VtPlatformMgr::Failed_PlatformStart(int32_t code, const std::string& desc) {
    VtUtil::Crash_Exception_AddString(
        "VtPlatformMgr.Failed_PlatformStart",
        Format("code = {0}, desc = {1}, successCount = {2}", code, desc, PlatformSuccessCount), Format("_{0}", code));
    // Status stays Ready until the player answers, so a login that waits for this start keeps
    // waiting. OK tries again after the longer delay; any other answer quits.
    AskAboutFailure(code, "start", [this](bool isOk) {
        if (!isOk) return VtUtil::ApplicationQuit();
        Status = eStatus::None;
        StartPlatform(true);
    });
}

void VtPlatformMgr::DoPlatformLoginOrrin() { Start(_PlatformLogin(PzIdpCode::Orrin, false)); }
void VtPlatformMgr::DoPlatformLoginSIWA() { Start(_PlatformLogin(PzIdpCode::SigninWithApple, false)); }

Routine VtPlatformMgr::_PlatformLogin(PzIdpCode idpCode, bool retry) {
    std::optional<VtUIPlatformWait> wait(eVtLock::_PlatformLogin);
    // A login can come before any start, and then starts the session itself. This happens only at
    // None: at LogOut, the routine ends at the check below.
    if (Status == eStatus::None) DoPlatformStart(false);
    while (Status == eStatus::Ready) co_await NextFrame();
    if (!IsSessionStarted()) co_return;

    ShowLoginScreen(eVtUISubState::Login_Logo);
    co_await EndOfFrame();
    co_await RealSeconds(retry ? RetryWaitSeconds : NormalWaitSeconds);

    PlatformAnswer<> answer;
    {
        // While this object exists, the game ignores pauses, because the login provider's own screen pauses the game.
        struct LoginCall {
            explicit LoginCall(VtPlatformMgr& manager) : manager(manager) { Set(true); }
            ~LoginCall() { Set(false); }
            void Set(bool isOn) {
                // The manager may be destroyed before the routine is, and the destructor of
                // LoginCall must then leave it alone.
                if (!manager) return;
                manager->IsIgnoreApplicationPause = isOn;
                manager->CurrentWaitKind = isOn ? eWaitKind::AuthLogin_Start : eWaitKind::None;
            }
            Ref<VtPlatformMgr> manager;
        } call(*this);
        PauseWithoutReconnect pause;
        const Services& services = Services::Get();
        // The messenger's own login is used only if its app is installed. Otherwise the general
        // login handles this provider too.
        if (idpCode == PzIdpCode::Orrin && services.messenger->IsOrrinTalkInstalled())
            services.session->LoginOrrin(PzOrrinAuthType::OrrinAllType, answer);
        else
            services.session->Login(idpCode, answer);
        while (!answer) co_await NextFrame();
    }
    wait.reset();

    if (answer->isSuccess) {
        Success_PlatformLogin();
    } else if (answer->code == PzResultCode::UserCanceled || answer->code == PzResultCode::Failure) {
        // Cancelling isn't treated as an error: the player returns to the login screen without a
        // question or a report.
        VtGameStatus::Set(eVtGameStatus::Login_Failed);
        ShowLoginScreen(eVtUISubState::Login_Orrin);
    } else {
        Failed_AuthLogin(idpCode, answer->code, answer->description);
    }
}

void VtPlatformMgr::Success_PlatformLogin() {
    IsEndingPromotionRoutine = false;
    RefreshLoginKind();
    const auto player = Services::Get().session->GetCurrentPlayer();
    // Checked before anything is changed, so an account without a provider profile neither counts
    // as a login nor sets Status to AuthLogin.
    if (!player || !player->idpProfile) return Failed_AuthIdpAccount();

    ++PlatformSuccessCount;
    // Must come before ServerPlayerId is read below, which would otherwise return the previous
    // player's id. With that id cleared, it returns the platform's id until the game server sends
    // a new one.
    ForgetPlayer();
    // The identity functions give empty results until Status is AuthLogin, so this also has to
    // precede ServerPlayerId.
    Status = eStatus::AuthLogin;
    SetIDPCode(*player->idpProfile);
    // The callback may run after the manager is gone, so it holds a Ref and checks it.
    VtGameServer::ConnectGameServer([self = Ref(this)](const PzResult&) {
        if (self) self->RegisterOnlinePushListener();
    });
    VtNetwork::IsCanRequestNimbo = true;

    UseNimboPlatfrom = true;
    AuthLogin_ServerRevision = Option().ServerRevision;
    IsServerRevisionAssigned = true;
    VtNetwork::m_userID = ServerPlayerId();
    VtNetwork::Kind = eVtNetworkKind::Nimbo;
    VtTrackingMgr::SetUserId(VtNetwork::m_userID);
    VtTrackingMgr::Login(player->idpProfile->idpCode);
    // Comes last, so that the version check finds the user id and the network kind already set.
    VtGameStatus::Set(eVtGameStatus::VersionCheck);
}

void VtPlatformMgr::RefreshLoginKind() {
    VtUIGlobalWindowMgr::Init();
    // The value cached in this frame may still say that nobody is logged in.
    authorizedFrame = -1;
}

// A guest account counts as Device. An unknown provider gives None, for which all the IsIdp checks
// return false.
void VtPlatformMgr::SetIDPCode(const PzIdpProfile& profile) {
    CurrentIDPCode = profile.idpCode == PzIdpCodeString::Orrin             ? eIDPCode::Orrin2
                     : profile.idpCode == PzIdpCodeString::SigninWithApple ? eIDPCode::SIWA
                     : profile.idpCode == PzIdpCodeString::Guest           ? eIDPCode::Device
                                                                           : eIDPCode::None;
}

void VtPlatformMgr::Failed_AuthLogin(PzIdpCode idpCode, int32_t code, const std::string& desc) {
    VtUtil::Crash_Exception_AddString("VtPlatformMgr.Failed_AuthLogin",
                                      Format("idpCode = {0}, code = {1}, desc = {2}, successCount = {3}",
                                             NameOf(idpCode), code, desc, PlatformSuccessCount),
                                      Format("_{0}", code));
    // Keeps the provider, so that OK repeats the same login with the longer delay.
    AskAboutFailure(code, "login", [this, idpCode](bool isOk) {
        if (!isOk) return VtUtil::ApplicationQuit();
        Start(_PlatformLogin(idpCode, true));
    });
}

// Here OK quits, unlike in the other failure questions, where it tries again.
void VtPlatformMgr::Failed_AuthIdpAccount() {
    Ask(Ref_FreeBundleString::QvAuth_Login_IdpAccount_Is_Null, "login", [](bool isOk) {
        if (isOk) VtUtil::ApplicationQuit();
    });
}

// False covers three cases: not a development build, a last player who has just been logged in,
// and no login screen to ask on.
bool VtPlatformMgr::DoLocalLogin() {
    if (!Engine::IsDevelopmentBuild()) return false;
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    const Text lastUser = files ? files->GameOption().LastUserID : Text();
    if (!lastUser.IsNone() && !lastUser.empty()) {
        VtNetwork::Kind = files->GameOption().IsLastServerNetwork ? eVtNetworkKind::Nimbo : eVtNetworkKind::Client;
        VtNetwork::m_userID = lastUser;
        VtGameStatus::Set(eVtGameStatus::VersionCheck);
        return false;
    }
    if (!VtStartLogin::Get()) return false;
    ShowLoginScreen(eVtUISubState::Login_Input);
    return true;
}

void VtPlatformMgr::DoLogout(bool failToExit) { Start(_DoLogout(failToExit)); }

Routine VtPlatformMgr::_DoLogout(bool failToExit) {
    // Without a platform login in this run, there is no session to log out of, so only the game's
    // own data is cleared.
    if (!UseNimboPlatfrom) {
        ForgetPlayer();
        VtGameStatus::Set(eVtGameStatus::LogOut);
        co_return;
    }
    PacketWait wait(eVtLock::_DoLogout);
    co_await EndOfFrame();
    co_await RealSeconds(NormalWaitSeconds);

    PlatformAnswer<> answer;
    Services::Get().session->Logout(answer);
    while (!answer) co_await NextFrame();
    if (answer->isSuccess) {
        VtGameServer::DisconnectGameServer();
        UnRegisterOnlinePushListener();
        ForgetPlayer();
        Status = eStatus::LogOut;
        // Makes IsAuthorized ask again, even if it has already answered true in this frame.
        authorizedFrame = -1;
        VtGameStatus::Set(eVtGameStatus::LogOut);
    } else if (failToExit) {
        VtUtil::ApplicationQuit();
    } else {
        VtString::MsgBox(Ref_FreeBundleString::QvAuth_Logout_Failed, {}, answer->code);
    }
    DespawnEveryAvartars();
    if (VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get()) files->RemoveKeywordLocalInfo();
}

void VtPlatformMgr::DespawnEveryAvartars() {
    CDGuestBook::Get()->recentGuestBooks.clear();
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->DespawnAllImmediate();
    if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->DespawnEveryNPC();
}

bool VtPlatformMgr::IsNetworkFailure(int32_t code) {
    return code == PzResultCode::NetworkFailure || code == PzResultCode::ServerTimeout ||
           code == PzResultCode::ServerConnectionFailed;
}

void VtPlatformMgr::AskAboutFailure(int32_t code, std::string_view who, Answered answered) {
    Ask(IsNetworkFailure(code) ? Ref_FreeBundleString::Nimbo_Error_Network : Ref_FreeBundleString::Nimbo_Error_Unknown,
        who, std::move(answered), code);
}

void VtPlatformMgr::Ask(Ref_FreeBundleString id, std::string_view who, Answered answered, const Value& inserted) {
    // Callers are kept by name under each question. If "start" and "login" both fail with a
    // network error, one answer runs both callbacks; a second call by "login" replaces its earlier
    // callback.
    questions[id][std::string(who)] = std::move(answered);
    ShowQuestion(id, inserted);
}

void VtPlatformMgr::ShowQuestion(Ref_FreeBundleString id, const Value& inserted) {
    // A delayed call from below may come after the question has been answered, or after Init has
    // removed it.
    if (!questions.contains(id)) return;
    const VtString::ReceiveFun receive(this, [this, id](VtUIMessageBox*, Type_MessageBoxResult result) {
        AnswerQuestion(id, result == Type_MessageBoxResult::OkYes);
    });
    if (inserted.IsNone() ? VtString::MsgBox(id, receive) : VtString::MsgBox(id, receive, inserted)) return;

    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    // Tells apart the two reasons for getting no box. If one with this id is already open, the
    // question is tried again after 2 seconds; otherwise OK is assumed then, so that the callers
    // don't wait forever.
    const bool isOpen = common && common->IsHaveMsgBox(id);
    CallLater(float(RetryWaitSeconds), [this, id, inserted, isOpen] {
        if (isOpen)
            ShowQuestion(id, inserted);
        else
            AnswerQuestion(id, true);
    });
}

void VtPlatformMgr::AnswerQuestion(Ref_FreeBundleString id, bool isOk) {
    // Taken out of the map before the callbacks run, because a callback may ask the same question
    // again. That adds a new entry without disturbing this loop, and a second answer to the old
    // one finds nothing.
    const auto asking = questions.extract(id);
    if (!asking) return;
    for (const auto& [who, answered] : asking.mapped()) answered(isOk);
}

Routine VtPlatformMgr::_Failed_NimboPopup(int32_t code, Callback<VtUIMessageBox*, Type_MessageBoxResult> action,
                                          Ref_FreeBundleString resultNetwork, Ref_FreeBundleString resultOther) {
    co_await VtString::_MsgBox(IsNetworkFailure(code) ? resultNetwork : resultOther, action, code);
}
