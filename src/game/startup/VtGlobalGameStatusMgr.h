// Leads the game from the logo to play, and back when the player leaves or the connection is lost. Each status has an
// action that begins with it; what the action starts sets the next status:
//
//     Splash, LoadingLogin, Login          the logos, the login scene, the session with the publisher's platform
//     Login_Orrin, _SIWA, _Failed          the player chooses an account, unless one is remembered
//     VersionCheck, InitGame               the application's options, the downloaded content, the game's managers
//     GameServerConnect                    the login at the game server, which answers who the player is
//     LoadingPrologue, Prologue, ...       a new player's story and avatar
//     LoadingHome, PlayingStart            the home's scene, and all that is done there before the player may play
//     PlayingTutorial, Playing             play
//     LogOut, ReLogin, Leave, ReConnect    the ways back
//
// Everyone else reads and writes the status by VtGameStatus (core). Beside the way, this object cleans up memory,
// answers the back key, and knows what every reply of the server means for the game as a whole.
//
// The sources: ...Mgr.cpp has the statuses and the frame, GameStatusLogin.cpp the way to the server,
// GameStatusComponents.cpp the managers, GameStatusPlaying.cpp the start of play, GameStatusResults.cpp the replies,
// GameStatusWindows.cpp what follows from windows, and the notice bar.
#pragma once

#include "core/Singleton.h"
#include "core/VtGameStatus.h"
#include "core/VtTask_Base.h"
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
    // ---- The status

    static eVtGameStatus CurrentStatus() { return VtGameStatus::Get(); }
    // Takes the status and begins its action within the call. Nothing happens for the present status, and for ReConnect
    // outside play. A change that the table doesn't know is reported, and made.
    void SetCurrentStatus(eVtGameStatus to);
    static bool IsStatusAllow(eVtGameStatus from, eVtGameStatus to);
    static bool CurrentStatusIsSplashAfter() { return CurrentStatus() > eVtGameStatus::LoadingLogin; }
    static bool CurrentStatusIsAssetBundleAfter() { return VtGameStatus::IsAssetBundleAfter(); }
    static bool CurrentStatusIsPlaying() { return VtGameStatus::IsPlaying(); }

    // ---- The device

    int32_t deviceMemTotal = 0;              // megabytes
    eVtMemory MemoryKind = eVtMemory::None;  // known from the version check on
    // The frame rate that the player has chosen.
    void SetFrame();

    // What has been left behind, as those say who left it. At most once a second unused assets are destroyed and memory
    // goes back to the device; for textures every ten seconds. Windows raise VtGameStatus::IsGC_TextureDestroy.
    static inline bool Need_UnLoad = false, Need_GC = false;
    static inline bool IsGC_Kit2dMaterialMgr = false, IsGC_SkeletonDataMgr = false,
                       IsGC_RendererClippingByWidget = false, IsGC_RoomEdit = false, IsGC_UIModeInit = false;

    // ---- The way to the server

    // The texts that need no bundles. Also before the device is asked for permissions.
    void InitFreeBundleData();
    // Whether the game's managers stand; and their clearing, so that nothing of the last player is left.
    bool IsInitComponent = false;
    void InitGameComponent();
    void ClearGameComponent();
    // What the player comes back from; the next login says so, once.
    bool IsLogOut = false, IsLeave = false;
    // Applies the application's options to everything that has any.
    void SettingPlatformOption();
    eCommonResponse OnRes_GetLoadingImage(Ref_CmdResult cmdResult, GetLoadingImageRes& data);
    // Queue the ways to the game server: the first one, with a download if there is a patcher, and back to it from
    // play.
    void AddGameServerConnectTask(VtPatcher* patcher);
    void AddGameServerReConnectTask();

    // ---- The start of play

    CDDailyResetTimer DailyResetTimer;

    // Whether the player came through a login. Otherwise the home was started alone, by a developer.
    bool IsStartFromLogin = false;
    // Gives the login's reply to everyone whom it concerns. False without one.
    bool SettingPlayerInfo();
    // -1 stands for nobody.
    void SetAllowGift(int32_t type);
    bool IsPlayingStartEndTask = false;  // the field stands, and the tutorial has begun

    // ---- Replies: the hooks that every request passes (see VtNetwork.h)

    eCommonResponse GameServer_PreCommonResult(const Type& resType, Ref_CmdResult cmdResult);
    void GameServer_PostCommonResult(const Type& resType, Ref_CmdResult cmdResult);
    void GameServer_BasePreCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    void GameServer_BasePostCommonRes(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    // Ends the application and has the device start it again.
    static void RestartAppForAOS();

    // ---- The notice bar

    // Starts it anew, or stops it: with the start of play, and with the connection.
    void SettingNoticeBarProcess(bool enable);
    eCommonResponse Res_GetSimpleNotice(Ref_CmdResult cmdResult, GetSimpleNoticeRes& res);

    // ---- The field's template: takes the place of the loaded one, unless it is the same. For the field's own tasks.
    static Routine _FieldPrefabLoading(int32_t fieldId, eVtSettingFieldOption option, VtProgress print);

private:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Init();
    void CleanUpMemory();

    // The actions of the statuses.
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

    // The way to the server.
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
    static Routine ResetNPCManager();
    static Routine InitPerfumeNotice();
    static Routine InitTempPetTooltip();
    static Routine CheckGuestBookAlarm();
    Routine _PlayingStartEndTask();
    Routine _WaitMainTutorial();
    void SaveLoginOptions();
    void AddFieldTasks();
    void PlayPlayingStartGroup();

    static Routine _WaitFieldChange(VtProgress print);

    Routine _GameServerError(Ref_CmdResult cmdResult, Type_CmdResultAction resultAction);
    // Reports an error that leaves the game half started, stops all tasks and goes back to the login.
    void FailStartUp(const std::string& place, const std::string& step, const std::exception& error);
    // Tells the player why, and goes back to the login.
    Routine _LoginAgain(Ref_FreeBundleString message, std::string reason);
    void Write_ActionLog_Exception(const std::string& logString);

    // What follows from windows.
    void OnEvent_CheckedLimitOption(eVtUILimitOption checkedOption);
    void OnEvent_CheckedLimitOption_Window(eVtUILimitOption checkedOption, eVtWindowType windowType);
    void OnEvent_ShowHideBatchProcessingAfter(const std::string& keyName, const VtUIModeArgs& args);
    void OnEvent_PerformanceOption(eVtPerformanceOption before, eVtPerformanceOption now);
    void OnEvent_UIModeInit(eVtUIMode initMode);
    Routine _SettingDepthByOcclutionUI();

    Routine _NoticeBarProcess();
    Routine _GetSimpleNotice();
    bool ShowNoticeBar(const Box<SimpleNotice>& notice, int kind);

    std::vector<std::shared_ptr<VtTask_ResourcesLoadAsync>> PreLoadingAsyncList;
    Ref<VtTaskGroup> PlayingStartTaskGroup;  // kept for every later start

    RoutineHandle NoticeBarProcess_Routine;
    bool m_InitNoticeBar = false;
    std::array<int32_t, 2> m_NoticeSequences{};  // shown last, of the immediate and the scheduled notices

    // Seconds since each kind of clean-up.
    float testGCElapsedSeconds = 0, texture_GCElapsedSeconds = 0, min_GCElapsedSeconds = 0,
          min_UnLoadElapsedSeconds = 0;
    std::atomic<int64_t> lastSendTime = 0;    // of the last report of an exception, UTC
    std::unique_ptr<LogReceiver> exceptions;  // that nobody has caught
};

// Sets the game's status when its turn in a queue has come.
class VtTask_GameStatus : public VtTask_Base {
    CLASS_TYPE(VtTask_GameStatus)

public:
    VtTask_GameStatus(eVtGameStatus status, int myAmount, int childAmount);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override;

private:
    eVtGameStatus status;
};
