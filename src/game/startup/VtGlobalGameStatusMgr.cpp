/*
 * Moves the game from one status to the next, from the splash screen through login to play and
 * back to the login. SetCurrentStatus compares each change with the table StatusAllow, stores the
 * new status, tells the current start screen and then calls Enter, which begins the work of that
 * status. That work may itself set the next status, so calls can nest. The manager also connects
 * window and network events to its handlers for as long as it exists. In each frame it gathers
 * requests to free memory and carries them out at limited intervals, and it passes exceptions on
 * to the platform's log.
 */
#include "game/startup/VtGlobalGameStatusMgr.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtAESUtil.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/CDGameOption.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "core/text/VtEnum.h"
#include "core/text/VtUnicode.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "engine/device/Device.h"
#include "engine/scene/Clock.h"
#include "engine/scene/MainThread.h"
#include "engine/ui/UIInput.h"
#include "game/field/camera/VtInputManager.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/platform/ServiceSettings.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/server/LineQuestion.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/GameEnd.h"
#include "game/startup/VtRequestLogin.h"
#include "game/startup/VtStartBase.h"
#include "generated/enums/eVtSceneType.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtGlobalGameStatusMgr, Component)
DESCRIBE_EMPTY(VtTask_GameStatus, VtTask_Base)

namespace {

using enum eVtGameStatus;

// The statuses that may follow each status.
const std::map<eVtGameStatus, std::set<eVtGameStatus>> StatusAllow = {
    {None, {Splash, Login, InitGame}},
    {Splash, {LoadingLogin}},
    {LoadingLogin, {Login}},
    {Login, {Login_Orrin, Login_Device, Login_SIWA, VersionCheck, LoadingPrologue, Login_Failed}},
    {Login_Orrin, {VersionCheck, Login_Failed}},
    {Login_SIWA, {VersionCheck, Login_Failed}},
    {Login_Device, {VersionCheck, Login_Failed}},
    {Login_Failed, {Login_Orrin, Login_Device, Login_SIWA}},
    {VersionCheck, {InitGame}},
    {InitGame, {GameServerConnect, LoadingPrologue, PlayingStart}},
    {GameServerConnect, {Login, LoadingHome, LoadingPrologue, LogOut, ReLogin, ReConnect, Leave}},
    {LoadingPrologue, {Prologue}},
    {Prologue, {ReLogin, Prologue_AfterCreateAccount}},
    {Prologue_AfterCreateAccount, {PlayingStart}},
    {LoadingHome, {PlayingStart}},
    {PlayingStart, {PlayingTutorial, Playing, ReLogin}},
    {PlayingTutorial, {Playing, ReLogin, ReConnect}},
    {Playing, {LogOut, ReLogin, ReConnect, Leave}},
    {LogOut, {LoadingLogin}},
    {ReLogin, {LoadingLogin}},
    {Leave, {LoadingLogin}},
    {ReConnect, {GameServerConnect}},
};

// Holds until SetFrame replaces it with the rate that fits the player's options.
constexpr float FrameRateAtStart = 60;
const char* NameOf(eVtGameStatus status) { return TypeOf<eVtGameStatus>().NameOf(int(status)); }

constexpr int64_t ReportGap = 3 * Clock::TicksPerSecond;  // between two reports of exceptions

}  // namespace

// Each event handler added here must be removed in OnDestroyed, because the handlers point to this
// object.
void VtGlobalGameStatusMgr::OnCreated() {
    Adopt(*this);
    VtDebug::IsApplicationRunning = true;
    // Written directly and not through SetCurrentStatus, so nothing is checked and no work begins.
    // From None, the table allows Splash, Login and InitGame.
    VtGameStatus::current = None;
    Init();
    // Surrogate pairs, which encode characters such as most emoji, are removed before Readable
    // sees the text. The function captures nothing, so it may stay installed after this object is
    // gone.
    UIInput::onCustomValidate = [](const std::string& text) {
        return VtUtil::Readable(VtUnicode().RemoveSurrogatePair(text));
    };
    VtGlobalLocalDBMgr::LoadDebugLogOption();

    using Windows = VtUIGlobalWindowMgr;
    using Self = VtGlobalGameStatusMgr;
    Windows::OnEvent_CheckedLimitOption.Add({this, &Self::OnEvent_CheckedLimitOption});
    Windows::OnEvent_CheckedLimitOption_Window.Add({this, &Self::OnEvent_CheckedLimitOption_Window});
    Windows::OnEvent_ShowHideBatchProcessingAfter.Add({this, &Self::OnEvent_ShowHideBatchProcessingAfter});
    Windows::OnEvent_PerformanceOption.Add({this, &Self::OnEvent_PerformanceOption});
    VtUIMode::OnEvent_UIModeInit.Add({this, &Self::OnEvent_UIModeInit});
    if (VtNetwork* network = VtNetwork::Get()) {
        network->BasePreCommonRes.Add({this, &Self::GameServer_BasePreCommonRes});
        network->BasePostCommonRes.Add({this, &Self::GameServer_BasePostCommonRes});
    }
    // Must be set before the receiver below exists. It counts as a first report, so exceptions in
    // the three seconds after creation are not sent.
    lastSendTime = Clock::UtcTicks();
    exceptions = std::make_unique<LogReceiver>([this](const LogLine& line) {
        if (line.level == LogLevel::Exception) Write_ActionLog_Exception(std::string(line.text));
    });
}

void VtGlobalGameStatusMgr::OnFirstFrame() {
    VtNetwork* network = VtNetwork::Get();
    if (!network) return;
    // OnDestroyed doesn't unregister the two handlers below, so they hold a Ref and test it at
    // each call. Once it is empty, the first one lets the reply go on as usual and the second one
    // does nothing.
    Ref<VtGlobalGameStatusMgr> self(this);
    network->RegisterDefaultPreCommonResponse([self](const Type& resType, Ref_CmdResult cmdResult, bool) {
        return self ? self->GameServer_PreCommonResult(resType, cmdResult) : eCommonResponse::NextExecute;
    });
    network->RegisterDefaultPostCommonResponse([self](const Type& resType, Ref_CmdResult cmdResult, bool) {
        if (self) self->GameServer_PostCommonResult(resType, cmdResult);
    });
    network->RegisterRefreshGameData(VtRequest::OnRes_ResetDailyGameData);
}

void VtGlobalGameStatusMgr::OnDestroyed() {
    // The receiver's function uses this object, so it goes first, before anything else is taken
    // apart.
    exceptions = nullptr;
    using Windows = VtUIGlobalWindowMgr;
    using Self = VtGlobalGameStatusMgr;
    Windows::OnEvent_CheckedLimitOption.Remove({this, &Self::OnEvent_CheckedLimitOption});
    Windows::OnEvent_CheckedLimitOption_Window.Remove({this, &Self::OnEvent_CheckedLimitOption_Window});
    Windows::OnEvent_ShowHideBatchProcessingAfter.Remove({this, &Self::OnEvent_ShowHideBatchProcessingAfter});
    Windows::OnEvent_PerformanceOption.Remove({this, &Self::OnEvent_PerformanceOption});
    VtUIMode::OnEvent_UIModeInit.Remove({this, &Self::OnEvent_UIModeInit});
    // When the application quits, the network may be gone before this object.
    if (VtNetwork::IsInstancing()) {
        VtNetwork::Get()->BasePreCommonRes.Remove({this, &Self::GameServer_BasePreCommonRes});
        VtNetwork::Get()->BasePostCommonRes.Remove({this, &Self::GameServer_BasePostCommonRes});
    }
    // The status is static and outlives this object, so it is reset for whoever reads it next.
    VtGameStatus::current = None;
}

void VtGlobalGameStatusMgr::Init() {
    VtLanguage::CurrentLanguage = VtLanguage::StartLanguage;
    Device::Get().sleepTimeout = -1;
    Engine::SetTargetFrameRate(FrameRateAtStart);
    MemoryFigures memory;
    // A total of 4194304, for example, is stored as 4096. If the figures can't be read, the field
    // keeps its earlier value and start-up goes on.
    if (Device::Get().ReadMemory(memory))
        deviceMemTotal = memory.total / 1024;
    else
        LogInfo("Could not get Memory Info");
    // Both keys are in place before OnCreated goes on to load the first local option, and so
    // before later code opens files or the database.
    const ServiceSettings settings = ServiceSettings::Read();
    VtAESUtil::aesPassword = settings.localPassword;
    VtSqliteDBMgr::CodecKey = settings.gameDataKey;
}

// Chooses the low rate too if the local files, and with them the player's options, aren't
// available.
void VtGlobalGameStatusMgr::SetFrame() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    bool isHigh = files && files->GameOption().High_Spec_ON();
    Engine::SetTargetFrameRate(isHigh ? Constants::FpsHigh : Constants::FpsLow);
}

// A status without a row in the table may not be followed by anything. For example, ReLogin may
// lead to LoadingLogin, but not straight to Login.
bool VtGlobalGameStatusMgr::IsStatusAllow(eVtGameStatus from, eVtGameStatus to) {
    const auto found = StatusAllow.find(from);
    return found != StatusAllow.end() && found->second.contains(to);
}

// The table serves to report unexpected changes, not to stop them: after the report, the change
// goes through like any other. Setting the current status again does nothing, so its work isn't
// begun twice.
void VtGlobalGameStatusMgr::SetCurrentStatus(eVtGameStatus to) {
    const eVtGameStatus from = CurrentStatus();
    if (to == from) return;
    // Dropped without a report, so callers may ask for a reconnect without first checking whether
    // the game is being played.
    if (to == ReConnect && !CurrentStatusIsPlaying()) return;
    if (!IsStatusAllow(from, to))
        VtUtil::Crash_Exception("VtGlobalGameStatusMgr Status Change Error",
                                Format("[ from={0}, to={1} ]", NameOf(from), NameOf(to)), 2);
    // Must be stored before Enter runs, because Enter can call this method again. On a logout from
    // Playing, EnterLogin asks for LoadingLogin while the status is already LogOut, which the
    // table allows. With the old status still stored, the change would look like one from Playing
    // to LoadingLogin and be reported.
    VtGameStatus::current = to;
    // Takes back the lock and the wait display from EnterVersionCheck, whichever status follows.
    if (from == VersionCheck)
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get())
            common->SetActivePacketWaitPlatform(eVtLock::_VersionCheck, false);
    // Told before Enter, so that if Enter changes the status again, the start screen hears of both
    // changes in the right order.
    if (VtStartBase* start = VtStartBase::CurrentStart()) start->OnStatusChanged(from, to);
    Enter(to);
}

// Begins the work of a status that SetCurrentStatus has already stored. Long work goes on in
// routines or in the platform's code after this method has returned.
void VtGlobalGameStatusMgr::Enter(eVtGameStatus status) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;  // the application is quitting
    switch (status) {
        case Splash:
            return platform->InitNimbo();
        case LoadingLogin:
            Engine::LoadScene(VtEnum::eVtSceneType_GetName(eVtSceneType::MainLogin));
            return;
        case Login:
            Start(_Login());
            return;
        case Login_Orrin:
            return platform->DoPlatformLoginOrrin();
        case Login_SIWA:
            return platform->DoPlatformLoginSIWA();
        case Login_Device:
            return platform->DoPlatformLoginDevice();
        case VersionCheck:
            return EnterVersionCheck();
        case InitGame:
            return InitGameComponent();
        case GameServerConnect:
            return EnterGameServerConnect();
        case LoadingPrologue:
            return EnterLoadingPrologue();
        case Prologue:
            return EnterPrologue();
        case Prologue_AfterCreateAccount:
            return EnterAfterCreateAccount();
        case LoadingHome:
            return EnterLoadingHome();
        case PlayingStart:
            return EnterPlayingStart();
        case PlayingTutorial:
        case Playing:
            if (VtInputManager::instance) VtInputManager::instance->ClearLastTouchCount();
            return;
        case LogOut:
            // The flag must be set before EnterLogin, which moves on to LoadingLogin before it
            // returns. Apart from their flags, LogOut and Leave do the same as ReLogin.
            IsLogOut = true;
            return EnterLogin();
        case ReLogin:
            return EnterLogin();
        case Leave:
            IsLeave = true;
            return EnterLogin();
        case ReConnect:
            return EnterReConnect();
        case None:
        // Nothing begins by itself here. After a failed login, the table expects one of the three
        // ways to log in to be chosen again.
        case Login_Failed:
            return;
    }
}

void VtGlobalGameStatusMgr::EnterVersionCheck() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) return;
    // If the lock is still held, an earlier check hasn't been ended properly. This is reported,
    // and no second check starts beside it.
    if (common->IsGlobalInputLock(eVtLock::_VersionCheck)) {
        VtUtil::Crash_Exception("VtGlobalGameStatusMgr.CurrentStatus",
                                "IsGlobalInputLock(eVtLock._VersionCheck) = true", 2);
        return;
    }
    // Set before the routine starts, so input is locked from its first step. SetCurrentStatus
    // takes the lock back on leaving VersionCheck.
    common->SetActivePacketWaitPlatform(eVtLock::_VersionCheck, true);
    Start(_VersionCheck());
}

void VtGlobalGameStatusMgr::EnterGameServerConnect() {
    VtRequest::InitValue();
    // The result is ignored, and the login below is requested at once without waiting for the
    // connection to open.
    VtGameServer::ConnectGameServerOnlyNotOpen([](const PzResult&) {});
    // A login needs a user ID. Without one, the game can't go on, and closing the message quits
    // it.
    if (!VtNetwork::m_userID.empty()) return VtRequest::Do_Login(false);
    VtString::MsgBoxOk("InValid PlayerID!!", OnOkYes(VtUtil::ApplicationQuit));
}

// Ends everything that this player has begun. Otherwise, requests that still wait for the connection would be sent in
// the next player's name.
void VtGlobalGameStatusMgr::EnterLogin() {
    // Everything is stopped before the connection closes and the user is forgotten, so that no
    // running work meets a half-finished logout.
    StopAllWork();
    StopAll();
    // Downloads can't go on, because the login clears the address of the download server.
    if (VtPatcher::IsInstancing()) VtPatcher::Get()->StopAll();
    VtGameServer::DisconnectGameServer();
    ForgetUser();
    // Must come last, because it loads the login scene at once and everything of the old player
    // has to be gone by then.
    SetCurrentStatus(LoadingLogin);
}

// Keeps more than EnterLogin does: this manager's own routines, the downloads and the remembered
// user all stay. The task has to be added after StopAllWork, which would otherwise stop it
// together with the other task groups.
void VtGlobalGameStatusMgr::EnterReConnect() {
    StopAllWork();
    CloseQuestions();
    AddGameServerReConnectTask();
}

void VtGlobalGameStatusMgr::ForgetUser() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    // Saved while LastUserID still names the player. The ID is then cleared and written by
    // SaveOption, so the next start of the game doesn't find it either.
    files->SaveConfig();
    files->GameOption().LastUserID = "";
    files->SaveOption();
}

// Ends everything that is queued or waits for the server, and unlocks the player's input.
void VtGlobalGameStatusMgr::StopAllWork() {
    if (VtTaskGroupManager::IsInstancing()) VtTaskGroupManager::Get()->StopAllTaskGroup();
    if (VtNetwork::IsInstancing()) VtNetwork::Get()->StopAll();
    // After a level-up, the HUD shows the old number of gems until the level-up window has closed. Now that all tasks
    // have been stopped, this window might never open, so the HUD shows the new number at once.
    CDLevelUpResult::Get()->ForgetReward();
    // The stopped tasks and requests can't take back their own locks and wait windows any more, so
    // all of them are cleared here. Otherwise the player's input could stay locked.
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) {
        common->ClearGlobalInputLock();
        common->ClearPacketWaitWindow();
    }
}

void VtGlobalGameStatusMgr::OnFrame() {
    CleanUpMemory();
    LineQuestion::Update();
    GameEnd::Update();
    VtUIBackButtonHandler::PollBackKey();
}

// Turns requests from many places into at most one clean-up of each kind per interval. A request
// that comes too early stays in Need_GC or Need_UnLoad until its timer has run far enough. The
// timers add a fixed step per call, not the real time: with a step of 0.02, a limit of 1 is passed
// after about 50 calls, whatever the frame rate.
void VtGlobalGameStatusMgr::CleanUpMemory() {
    const float step = Clock::FixedStep();
    const float testSeconds = VtPlatformMgr::Option().TestGCSeconds;
    // Zero or a negative number in the option turns this off. Outside play the timer stands still
    // but keeps its value, so the interval counts time in play.
    if (IsLive() && CurrentStatusIsPlaying() && testSeconds > 0) {
        testGCElapsedSeconds += step;
        if (testGCElapsedSeconds > testSeconds) {
            testGCElapsedSeconds = 0;
            Need_GC = true;
        }
    }
    texture_GCElapsedSeconds += step;
    min_GCElapsedSeconds += step;
    min_UnLoadElapsedSeconds += step;
    // Unlike the flags below, this one stays set until ten seconds have built up, so many
    // destroyed textures lead to one clean-up.
    if (VtGameStatus::IsGC_TextureDestroy && texture_GCElapsedSeconds > 10) {
        Need_GC = Need_UnLoad = true;
        VtGameStatus::IsGC_TextureDestroy = false;
        texture_GCElapsedSeconds = 0;
    }
    // Each flag is read and cleared in one step. The request isn't lost if the clean-up has to
    // wait, because it lives on in Need_GC and Need_UnLoad.
    if (std::exchange(IsGC_RendererClippingByWidget, false)) Need_UnLoad = true;
    if (std::exchange(IsGC_Kit2dMaterialMgr, false)) Need_GC = Need_UnLoad = true;
    if (std::exchange(IsGC_SkeletonDataMgr, false)) Need_GC = Need_UnLoad = true;
    if (std::exchange(IsGC_RoomEdit, false)) Need_GC = true;
    if (std::exchange(IsGC_UIModeInit, false)) Need_GC = Need_UnLoad = true;
    // Comes before the release of memory, so that when both are due in the same call, unused
    // assets are already gone. Each timer restarts when its own clean-up runs, so after a quiet
    // time the next request is met at once.
    if (Need_UnLoad && min_UnLoadElapsedSeconds > 1) {
        Asset::DestroyUnused();
        Need_UnLoad = false;
        min_UnLoadElapsedSeconds = 0;
    }
    if (Need_GC && min_GCElapsedSeconds > 1) {
        Device::Get().ReleaseMemory();
        Need_GC = false;
        min_GCElapsedSeconds = 0;
    }
}

// Sends exceptions to the platform's log, at most one every three seconds. Any thread may call this.
void VtGlobalGameStatusMgr::Write_ActionLog_Exception(const std::string& logString) {
    const int64_t now = Clock::UtcTicks();
    int64_t last = lastSendTime;
    // If several threads read the same last time, the exchange succeeds for one of them and the
    // others drop their report. After a report at second 10, one at second 12 is dropped and one
    // at second 13 is sent. Dropped reports aren't kept.
    if (now - last < ReportGap || !lastSendTime.compare_exchange_strong(last, now)) return;
    // The text is copied, because the caller's string may be gone when the main thread gets to it.
    // The platform may be gone by then too, so it is checked there and not here.
    MainThread::Post([logString] {
        if (VtPlatformMgr::IsInstancing()) VtPlatformMgr::Get()->HttpPutLog(logString);
    });
}

VtTask_GameStatus::VtTask_GameStatus(eVtGameStatus status, int myAmount, int childAmount) : m_GameStatus(status) {
    m_MyTaskAmount = myAmount;
    m_ChildTaskAmount = childAmount;
}
// Ends as soon as the status is set. It doesn't wait for routines that the new status has started,
// so tasks that follow can't rely on their results.
Routine VtTask_GameStatus::_DoTask(VtProgress) {
    VtGameStatus::Set(m_GameStatus);
    co_return;
}
std::string VtTask_GameStatus::DebugString() const { return Format("VtTask_GameStatus = {0}", NameOf(m_GameStatus)); }
