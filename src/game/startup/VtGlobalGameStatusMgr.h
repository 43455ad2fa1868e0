// The state machine that takes the game from the logo to play, and back after a logout or a lost connection. Entering a
// status runs its action, which later sets the next status:
//
//     Splash, LoadingLogin, Login          the logos, the login scene, the session with the publisher's platform
//     Login_Orrin, _SIWA, _Failed          the player chooses an account, unless one is remembered
//     VersionCheck, InitGame               the application's options, the downloaded content, the game's managers
//     GameServerConnect                    the login at the game server, which sends the player's data
//     LoadingPrologue, Prologue, ...       a new player's story and avatar
//     LoadingHome, PlayingStart            the home's scene, and all that is done there before the player may play
//     PlayingTutorial, Playing             play
//     LogOut, ReLogin, Leave, ReConnect    returning to the login or reconnecting
//
// Other code reads and writes the status through VtGameStatus (core). This object also frees memory, handles the back
// key, and does the common handling of all server replies.
//
// The sources: ...Mgr.cpp has the statuses and the frame, GameStatusLogin.cpp the login, GameStatusComponents.cpp the
// managers, GameStatusPlaying.cpp the start of play, GameStatusResults.cpp the replies, GameStatusWindows.cpp the
// window events and the notice bar.
#pragma once

#include "core/state/Singleton.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask_Base.h"
#include "engine/base/Date.h"
#include "game/player/CDDailyResetTimer.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/eVtMemory.h"
#include "net/VtCommandFunction.h"

class LogReceiver;
class VtPatcher;
class VtTaskGroup;
class VtTask_ResourcesLoadAsync;
enum class Ref_FreeBundleString : int32_t;
enum class Type_CmdResultAction : int32_t;
enum class eVtPerformanceOption : uint32_t;
enum class eVtSettingFieldOption : int32_t;
enum class eVtUILimitOption : int32_t;
enum class eVtUIMode : int32_t;
enum class eVtWindowType : int32_t;
struct GetLoadingImageRes;
struct GetSimpleNoticeRes;
struct SimpleNotice;
struct VtUIModeArgs;

class VtGlobalGameStatusMgr final : public VtSingleton<VtGlobalGameStatusMgr> {
    CLASS_TYPE(VtGlobalGameStatusMgr)

public:
    static eVtGameStatus CurrentStatus() { return VtGameStatus::Get(); }
    // Sets the status and at once starts its work, such as the login. Does nothing if the game already has this status,
    // or if `to` is ReConnect and CurrentStatusIsPlaying() is false.
    void SetCurrentStatus(eVtGameStatus to);
    // SetCurrentStatus also makes changes that IsStatusAllow forbids, but reports them.
    static bool IsStatusAllow(eVtGameStatus from, eVtGameStatus to);
    static bool CurrentStatusIsSplashAfter() { return CurrentStatus() > eVtGameStatus::LoadingLogin; }
    static bool CurrentStatusIsAssetBundleAfter() { return VtGameStatus::IsAssetBundleAfter(); }
    static bool CurrentStatusIsPlaying() { return VtGameStatus::IsPlaying(); }

    int32_t deviceMemTotal = 0;              // megabytes
    eVtMemory MemoryKind = eVtMemory::None;  // set during the version check; None before it
    // Applies the frame rate that the player has chosen.
    void SetFrame();

    // CleanUpMemory destroys unused assets if Need_UnLoad is set, and gives free memory back to the system if Need_GC
    // is set. To request a cleanup, set one of the IsGC flags. CleanUpMemory then sets the Need flags itself.
    static inline bool Need_UnLoad = false, Need_GC = false;
    static inline bool IsGC_Kit2dMaterialMgr = false, IsGC_SkeletonDataMgr = false,
                       IsGC_RendererClippingByWidget = false, IsGC_RoomEdit = false, IsGC_UIModeInit = false;

    // Loads the texts that need no bundles. Also called before permissions are requested.
    void InitFreeBundleData();
    // Whether the game's managers exist. ClearGameComponent destroys them, and clears the player's state.
    bool IsInitComponent = false;
    void InitGameComponent();
    void ClearGameComponent();
    // Whether the player has just logged out or deleted the account. The login screen then shows a message.
    bool IsLogOut = false, IsLeave = false;
    // Applies the operators' remote settings (VtInfoDeskOption).
    void SettingPlatformOption();
    eCommonResponse OnRes_GetLoadingImage(Ref_CmdResult cmdResult, GetLoadingImageRes& data);
    // Connects to the game server at the login. If `patcher` isn't null, the game first downloads the new content.
    void AddGameServerConnectTask(VtPatcher* patcher);
    // Reconnects to the game server during play.
    void AddGameServerReConnectTask();

    CDDailyResetTimer DailyResetTimer;

    // Whether the player has logged in. False if a developer started the home scene directly.
    bool IsStartFromLogin = false;
    // Gives the data of the login reply to the game's managers. Returns false if the reply is missing.
    bool SettingPlayerInfo();
    // Sets the option that says whose gifts the player accepts. -1 stands for nobody.
    void SetAllowGift(int32_t type);
    bool IsPlayingStartEndTask = false;  // the field is ready and the tutorial has begun

    // VtNetwork calls these functions before and after the handler of a reply (see VtCommandFunction.h).

    eCommonResponse GameServer_PreCommonResult(const Type& resType, Ref_CmdResult cmdResult);
    void GameServer_PostCommonResult(const Type& resType, Ref_CmdResult cmdResult);
    void GameServer_BasePreCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    void GameServer_BasePostCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    // Tells the player that a purchase got no answer, and loads everything again. Requests for which IsPaidReply
    // (server/RequestRules.h) is true don't need this call.
    void ReloadAfterPayment(Ref_CmdResult cmdResult);
    // True from the end of a pause until a request succeeds. During this time, a login on another device doesn't end
    // the game.
    bool IsBack() const { return isBack; }
    // Restarts the application.
    static void RestartAppForAOS();

    // Restarts or stops the notice bar's updates. Called at the start of play and when the connection changes.
    void SettingNoticeBarProcess(bool enable);
    eCommonResponse Res_GetSimpleNotice(Ref_CmdResult cmdResult, GetSimpleNoticeRes& res);

    // Unloads the current field, such as the home, and loads `fieldId`. Does nothing if `fieldId` is already loaded.
    static Routine _FieldPrefabLoading(int32_t fieldId, eVtSettingFieldOption option, VtProgress print);
    // On devices with little memory, destroys the idle objects in the pools.
    static void DestroyDespawned();

private:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPause(bool paused) override { isBack = !paused; }
    void OnDestroyed() override;
    void Init();
    void CleanUpMemory();

    // SetCurrentStatus calls Enter, which starts the work of the new status with the functions below.
    void Enter(eVtGameStatus status);
    void EnterVersionCheck();
    void EnterGameServerConnect();
    void EnterLoadingPrologue();
    void EnterPrologue();
    void EnterAfterCreateAccount();
    void EnterLoadingHome();
    void EnterPlayingStart();
    void EnterLogin();
    void EnterReConnect();
    void ForgetUser();
    void StopAllWork();
    // Closes the open message boxes, because a new login or a reconnect makes their questions obsolete. Boxes with a
    // text from Ref_FreeBundleString stay open, for example those about a failed login.
    static void CloseQuestions();

    // The login.
    Routine _Login();
    Routine _VersionCheck();
    Routine _CheckContent();
    Routine _ShaderLoading();
    Routine _StartPreLoadingAsync();
    Routine _WaitPreLoadingAsync();
    void ApplyMemoryOptions();
    void ApplyFirstOptions();
    void ResetLocalDatas();

    // The start of play.
    Routine _PlayingStart();
    Routine _WaitExtraData();
    Routine _SettingMyCharacter();
    Routine _MainTutorialStart();
    static Routine SpawnFriendVisitManager();
    static Routine ResetTutorialManager();
    static Routine LeaveChannel();
    static Routine ResetNPCManager();
    static Routine InitPerfumeNotice();
    static Routine InitNGWordMgr();
    static Routine InitTempPetTooltip();
    static Routine CheckGuestBookAlarm();
    Routine _PlayingStartEndTask();
    static Routine _LoadIcons();
    Routine _WaitMainTutorial();
    void SaveLoginOptions();
    void AddFieldTasks();
    void PlayPlayingStartGroup();

    static Routine _WaitFieldChange(VtProgress print);

    bool isBack = false;
    Routine _GameServerError(Ref_CmdResult cmdResult, Type_CmdResultAction resultAction);
    // Reports an error that leaves the game half started. Then stops all tasks and goes back to the login.
    void FailStartUp(const std::string& place, const std::string& step, const std::exception& error);
    // Shows the player a message, and then goes back to the login.
    Routine _LoginAgain(Ref_FreeBundleString message, std::string reason);
    void Write_ActionLog_Exception(const std::string& logString);

    // Window events.
    void OnEvent_CheckedLimitOption(eVtUILimitOption checkedOption);
    void OnEvent_CheckedLimitOption_Window(eVtUILimitOption checkedOption, eVtWindowType windowType);
    void OnEvent_ShowHideBatchProcessingAfter(const std::string& keyName, const VtUIModeArgs& args);
    void OnEvent_PerformanceOption(eVtPerformanceOption before, eVtPerformanceOption now);
    void OnEvent_UIModeInit(eVtUIMode initMode);
    Routine _SettingDepthByOcclutionUI();

    Routine _NoticeBarProcess();
    Routine _GetSimpleNotice(std::shared_ptr<void> isWaiting);
    bool ShowNoticeBar(const Box<SimpleNotice>& notice, int kind);

    std::vector<std::shared_ptr<VtTask_ResourcesLoadAsync>> PreLoadingAsyncList;
    Ref<VtTaskGroup> PlayingStartTaskGroup;  // shows bonuses and promotions when play starts
    RoutineHandle loadingAfterLogin;         // loads what is needed before play begins

    RoutineHandle NoticeBarProcess_Routine;
    bool m_InitNoticeBar = false;
    std::array<int32_t, 2> m_NoticeSequences{};  // `seq` of the last immediate and the last scheduled notice shown
    std::weak_ptr<void> noticeQuestion;          // alive while a request for notices waits in the queue

    // Seconds since each kind of clean-up.
    float testGCElapsedSeconds = 0, texture_GCElapsedSeconds = 0, min_GCElapsedSeconds = 0,
          min_UnLoadElapsedSeconds = 0;
    std::atomic<int64_t> lastSendTime = 0;    // UTC ticks at the last report of an exception
    std::unique_ptr<LogReceiver> exceptions;  // receives uncaught exceptions
};

// A task that sets the game's status.
class VtTask_GameStatus : public VtTask_Base {
    CLASS_TYPE(VtTask_GameStatus)

public:
    VtTask_GameStatus(eVtGameStatus status, int myAmount, int childAmount);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    eVtGameStatus m_GameStatus;
};
