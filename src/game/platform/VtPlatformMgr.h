// Connects the game to the publisher's platform. The platform provides logins, remote settings, messenger friends,
// promotions, logs, and screens such as the notices.
//
//     if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->DoPlatformStart(true);
//     if (VtPlatformMgr::Option().IsInReview()) ...
//
// Platform calls are asynchronous. A routine makes the call, holds a lock or a wait indicator, and polls for the result
// every frame.
//
// Each group of methods below has its own source file.
#pragma once

#include "core/state/Singleton.h"
#include "core/state/VtGameReset.h"
#include "engine/base/Date.h"
#include "engine/device/Services.h"
#include "game/platform/VtInfoDeskOption.h"
#include "generated/enums/eActionLog.h"
#include "generated/enums/eSummaryLog.h"
#include "net/VtCommandFunction.h"
#include "net/VtGameServer.h"

class Texture;
class VtTaskGroup;
class VtUIMessageBox;
struct CheckInviteFriendPromotionRes;
struct CheckOrrinFeedPromotionRes;
struct GetBriefUserProfilesRes;
struct GetLastLoginInfoRes;
struct GetTodayInGamePromotionsRes;
enum class Ref_FreeBundleString : int32_t;
enum class Ref_MessageBox : int32_t;
enum class Type_MessageBoxResult : int32_t;
enum class eEtcDataType : int32_t;
enum class eOrrinShareType : int32_t;
enum class eVtLock : int32_t;

class VtPlatformMgr final : public VtSingleton<VtPlatformMgr> {
    CLASS_TYPE(VtPlatformMgr)

public:
    // Ready: the session is starting. Start: it runs, but nobody is logged in. AuthLogin: a player is logged in.
    enum class eStatus : int32_t { None = 0, Ready = 1, Start = 2, AuthLogin = 3, Failed = 4, LogOut = 5 };
    // The identity provider: the device alone, the messenger, or Sign in with Apple.
    enum class eIDPCode : int32_t { None = 0, Device = 1, Orrin2 = 2, SIWA = 3 };
    enum class eWaitKind : int32_t { None = 0, AuthLogin_Start = 1, AuthLogin_Pause = 2, AuthLogin_Resume = 3 };
    enum class ePauseStatus : int32_t { None = 0, PauseTrue = 1, PauseFalse = 2 };
    using eActionLog = ::eActionLog;
    using eSummaryLog = ::eSummaryLog;
    static constexpr double NormalWaitSeconds = 0.5;  // before a call to the platform
    static constexpr double RetryWaitSeconds = 2.0;   // before a retry

    // Session and login (VtPlatformMgr.cpp).
    // To log in, call Init, then DoPlatformStart. If the platform remembers the player's account, the game continues at
    // once. Otherwise the login screen appears, and its buttons call the DoPlatformLogin methods.

    // Resets for a new login: clears the options, the previous player's ids and the network kind. The status becomes
    // None.
    void Init();
    // After this call, DoPlatformStart starts a new session instead of resuming the old session.
    void InitNimbo() { IsPlatformStarted = false; }
    // Starts or resumes the platform's session. If showSplash is true, this function closes the login window.
    void DoPlatformStart(bool showSplash);
    void DoPlatformLoginOrrin();
    void DoPlatformLoginSIWA();
    void DoPlatformLoginDevice() {}  // empty, because the login screen offers no device login
    // In development builds, logs in as this device's last player, without the platform. Returns true if the login
    // screen must ask for a player id instead.
    bool DoLocalLogin();
    // Logs out. If the platform refuses, failToExit decides whether the game quits or only shows a message.
    void DoLogout(bool failToExit);
    void DoUnregister() {}  // accounts are deleted through the game server: VtRequest::Do_Leave

    eStatus Status = eStatus::None;
    eIDPCode CurrentIDPCode = eIDPCode::None;
    eWaitKind CurrentWaitKind = eWaitKind::None;
    bool UseNimboPlatfrom = false;  // somebody has logged in to the platform in this run
    // Whether the platform reports a logged-in player. Queried at most once per frame.
    bool IsAuthorized() const;
    // Whether the platform's session is running. The platform's screens, logs and options need a session.
    bool IsSessionStarted() const { return Status == eStatus::Start || Status == eStatus::AuthLogin; }
    bool GameServerIsConnected() const { return CurrentGameServerState == eVtGameServerState::Connected; }
    eVtGameServerState CurrentGameServerState = eVtGameServerState::Disconnected;
    void GameServer_Connection_Listener(eVtGameServerState state, const PzResult& result);
    // Removes visitors and NPCs from the home, for a logout.
    void DespawnEveryAvartars();
    // Shows the message resultNetwork if the code is a network failure, and otherwise the message resultOther. Ends
    // when the message box is closed.
    Routine _Failed_NimboPopup(int32_t code, Callback<VtUIMessageBox*, Type_MessageBoxResult> action,
                               Ref_FreeBundleString resultNetwork, Ref_FreeBundleString resultOther);
    // Whether a code is a network failure, which is worth retrying.
    static bool IsNetworkFailure(int32_t code);

    // Remote settings (VtInfoDeskOption.cpp).
    // Returns the values from the option store. Until the session has started, returns built-in values.
    static const VtInfoDeskOption& Option();
    // Reads the settings from the option store if the session has started. If forceUpdate is true, reads them again.
    void InitInfoDeskOption(bool forceUpdate);

    // Pause and resume (VtPlatformMgrPause.cpp).
    // After a long pause, the game reconnects, logs in again or asks the player to quit. While a system screen is open,
    // PauseWithoutReconnect prevents the reconnect.
    bool IsPauseToReConnectCheck = true;    // whether a pause may lead to a reconnect
    bool IsAutoPauseQvin = true;            // whether a pause of the game also pauses the platform's session
    bool IsIgnoreApplicationPause = false;  // true during a login, because the platform's login screen pauses the game
    ePauseStatus PauseStatus = ePauseStatus::None;
    Date PauseStartTime;  // UTC
    // Asks the server which device last logged in to the account. If it was another device, the game logs in again.
    void Resume_GetLastLoginInfo();
    // Whether the game is paused, or hasn't finished resuming.
    bool IsResumeDue() const { return isResumeDue; }

    // The player's identity (VtPlatformMgrIdentity.cpp).
    // If nobody is logged in, these functions return false, 0, null or an empty text.
    bool IsIdpAccountOk() const;
    bool IsIdpOrrin2() const { return IsLoggedInBy(eIDPCode::Orrin2); }
    bool IsIdpSIWA() const { return IsLoggedInBy(eIDPCode::SIWA); }
    bool IsIdpDevice() const { return IsLoggedInBy(eIDPCode::Device); }
    int64_t OrrinUserId() const;  // after a login with Apple, the same as SIWAUserId
    int64_t SIWAUserId() const;
    int64_t DeviceUserId() const;
    int64_t OrrinServiceUserId() const;
    std::string OrrinUUID() const;
    Text PzLocalPlayerId() const;
    // The player's id on the game server. Until the server has sent this id, returns the player's id on the platform.
    Text ServerPlayerId() const;
    // Stores the player's id from the game server. Later requests contain this id.
    void SetServerPlayerId(const Text& id);
    // The player's messenger profile; null if the player has none.
    std::shared_ptr<const PzOrrinProfile> OrrinProfile() const;

    // Connects the current guest account with a messenger account.
    void DoAccountConnect();
    // The arguments are the messenger ids stored on the game server. If these ids are outdated, sends the current ids.
    void CheckOrrinUserInfo(const Text& playerId, int64_t userId, int64_t serviceUserId, const Text& uuid);
    void CheckOrrinUserID();  // sends an error report with the details of a messenger login

    // Screens and permissions (VtPlatformMgrViews.cpp).
    void ShowTermsWebPage();
    // Opens a page inside the game. An empty URL does nothing.
    void ShowWebPage(const std::string& url);
    void ShowNoticeView();
    void ShowCouponPopup();
    void ShowCSView() {}  // customer support has a manager of its own: VtHelpDeskManager

    // Whether permissions are given at run time, not at install.
    bool NeedCheckPermission();
    void InitAndroidAPIVersion();
    int32_t GetAndroidSDKVersion() const;
    // Calls the function if the player grants the permission. Otherwise, shows the message box.
    void CheckPermission(const std::string& permission, Callback<> ReceiveCheckPermissionFunc,
                         Ref_MessageBox ReceiveFailedMessageBoxType);
    // Explains and requests the required permissions. Sets IsAndroidPermissionOk; a refusal quits the application.
    Routine _CheckAndroidPermission();
    bool IsAndroidPermissionOk = false;

    // Unused, because the game never asks to track the player on iOS.
    Routine _CheckIOSAppTrackingTransparency();
    void RegisterAppForAdNetworkAttribution() {}
    void OnAuthorizationRequestDone(int32_t status);
    bool attProcessFinished = false;

    // Loads the game profiles of messenger friends whom the player doesn't follow yet. Releases `load` at the end.
    Routine _GetBrifeUserProfile(std::shared_ptr<void> load = nullptr);
    eCommonResponse OnRes_GetBrifeUserProfile(Ref_CmdResult cmdResult, GetBriefUserProfilesRes& data);

    // Pushes (VtPlatformMgrPush.cpp).
    // Registers for the platform's and the game server's pushes. Repeated calls add no duplicates.
    void RegisterOnlinePushListener();
    void UnRegisterOnlinePushListener();
    bool IsPushOptionPlayer() const;
    bool IsPushOptionNight() const;

    // Logs (VtPlatformMgrLog.cpp).
    // Logs are sent only on the live service, and only while the session runs.
    static void Write_ActionLog(eActionLog kind, const std::string& label = {}, const std::string& valueStr = {},
                                const std::string& customAction = {});
    static void Write_ActionLog_TutorialComplete(int32_t savePointId);
    static void Wirte_ActionLog(const Value& log);
    void Write_ActionLog_Exception(const std::string& message, const std::string& stackTrace,
                                   const std::string& requestType) {}  // does nothing: errors go to the crash reporter
    void HttpPutLog(const std::string& log) {}
    // Adds one to a counter.
    static void Write_SummaryLog(eSummaryLog kind, const Text& label = {});

    // Messenger friends (social/VtPlatformMgrFriends.cpp). SetOrrinFriendInfosWhenStartProcess is called when play
    // starts. It fills VtOrrinFriendInfo with the messenger friends who play this game.
    Routine SetOrrinFriendInfosWhenStartProcess();
    void RequestRegisteredFriendsWhenStartProcess();
    // Called when the add-friends window appears. Loads the messenger friends who play this game and whom the player
    // doesn't follow yet.
    void SetOrrinFriendInfos();
    void RequestRegisteredFriends();
    // Tells the player why the friends couldn't be loaded, or why a message couldn't be sent.
    void Failed_OrrinFriends(int32_t code, const Text& nickname);
    // Whether the lists of friends must be updated after a message has failed with this code.
    static bool IsChangeOrrinFriendState(int32_t code);
    bool IsAllowedMessage() const;  // the player accepts game messages, or has no messenger profile

    bool IsDoneRegisterFriends = false;
    bool IsNextProcess = false;
    bool IsOrrinFriendsSuccess = false;
    List<PzPlayer> registeredOrrinFriendPlayerList;
    List<std::string> notFollowOrrinFriendPlayerIdList = List<std::string>::Empty();
    eEtcDataType CurrentEtcDataType{};  // the kind of message sent last: FriendInvite or FriendWakeUp

    // Invitations, and messages to inactive friends (social/VtPlatformMgrInvite.cpp).
    using OnSuccessOrrinMessageEventHandler = Callback<eEtcDataType>;
    using OnFailedOrrinMessageEventHandler = Callback<int32_t, const Text&>;
    using OrrinProfilePtr = std::shared_ptr<const PzOrrinProfile>;
    static constexpr const char* InviteTemplateId = "9327";  // message templates stored by the messenger
    static constexpr const char* WakeUpTemplateId = "9328";
    // Invites a friend. If `profile` is null, the player picks the friend in the messenger.
    void OrrinInviteSendMessage(OrrinProfilePtr profile);
    Routine SendOrrinInviteMessage(std::string templateId, OrrinProfilePtr profile,
                                   OnSuccessOrrinMessageEventHandler onSuccess,
                                   OnFailedOrrinMessageEventHandler onFailed);
    // Asks for confirmation, then messages a friend who hasn't played for a long time.
    void OnOrrinFriendWakeUp(const std::string& playerId, const std::string& uuid, const std::string& nickname);
    void Res_SendOrrinMessage(VtUIMessageBox* box, Type_MessageBoxResult result);
    void OrrinWakeUpSendMessage(OrrinProfilePtr profile);
    Routine SendOrrinWakeUpMessage(std::string templateId, OrrinProfilePtr profile,
                                   OnSuccessOrrinMessageEventHandler onSuccess,
                                   OnFailedOrrinMessageEventHandler onFailed);
    void OnSuccessOrrinInviteMessage(eEtcDataType kind);
    void OnSuccessOrrinWakeUpMessage(eEtcDataType kind);
    // Tells the server about a sent invitation or wake-up message, shows the reward, and saves the message's time.
    Routine _CheckInviteFriendPromotion(eEtcDataType kind);
    eCommonResponse OnRes_CheckInviteFriendPromotion(Ref_CmdResult cmdResult, CheckInviteFriendPromotionRes& data);

    std::string currentPlayerId, currentuuid, currentnickname;  // the arguments of the last OnOrrinFriendWakeUp call
    std::optional<PzOrrinUser> _messagedOrrinUser;              // the recipient of the last message
    bool IsSuccessInviteFriend = false;

    // Sharing to the messenger (social/VtPlatformMgrShare.cpp).
    void PostBadge(const std::string& badgeId, const std::string& title, const std::string& subtitle);
    void PostFeed(const std::string& feedId, const std::string& title, const std::string& description,
                  const std::string& imageUrl, eOrrinShareType kind);
    // Uploads a photo of the game world to the messenger, and tells the player whether that has worked.
    void PostFeed_RoomShare(Texture* texture);
    // Tells the server what the player has shared, and shows the reward that the server gives.
    void CheckOrrinSharePromotionReward(eOrrinShareType kind);
    eCommonResponse OnRes_CheckOrrinSharePromotionReward(Ref_CmdResult cmdResult, CheckOrrinFeedPromotionRes& data);
    // Called when play starts. Loads the rewards for sharing, and whether the player has already had them today.
    Routine GetTodayOrrinSharePromotions();
    eCommonResponse OnRes_GetTodayOrrinSharePromotions(Ref_CmdResult cmdResult, GetTodayInGamePromotionsRes& data);
    static constexpr const char* RoomShare_feedId = "150";
    std::string RoomShare_feedTitle, RoomShare_feedDsc;

    // Promotions, the game's channel and the device's games service (social/VtPlatformMgrPromotion.cpp).
    Routine _StartingPromotion(Ref<VtTaskGroup> group);  // a tapped link is opened later, by a task in `group`
    // Shows the platform's exit screen, which asks the player whether to quit. False if the platform can't be used.
    bool DoEndingPromotion();
    // Offers to add the game's messenger channel as a friend.
    void CheckOrrinChannelFriend();
    void AddOrrinChannelFriend();
    void AddOrrinChannelFriendProcess();
    std::string Orrin2_ProfileImagePath() const;
    std::string Orrin2_ThumbnailImagePath() const;
    int32_t Orrin2_TodayInviteCount() const;

    // Log the player in to the device's games service, or out of it. While a login or logout is running, further calls
    // do nothing.
    void DoGoogleLogin(Callback<> onSuccess);
    void DoGoogleLogout(Callback<> onSuccess);
    bool IsGoogleGameLogin() const;
    void Google_Achievements_UnLock(const std::string& id);
    void Google_Achievements_Steps(const std::string& id, int32_t steps);
    void Google_Achievements_Increment(const std::string& id, int32_t steps);
    void Google_Achivements_ShowPopup();

    // Reports each change of the player's level to the analytics service. The first call only stores the level.
    static void SetPlayerLevel(int32_t level);
    void SettingPlayerLevel(int32_t level);

protected:
    void OnCreated() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    // Session and login
    void StartPlatform(bool retry);
    Routine _PlatformStart(bool retry);
    Routine _PlatformLogin(PzIdpCode idpCode, bool retry);
    Routine _DoLogout(bool failToExit);
    void Success_PlatformLogin();
    void Failed_PlatformStart(int32_t code, const std::string& desc);
    void Failed_AuthLogin(PzIdpCode idpCode, int32_t code, const std::string& desc);
    void Failed_AuthIdpAccount();
    void SetIDPCode(const PzIdpProfile& profile);
    void ForgetPlayer();
    // Refreshes the cached login details after the account has changed.
    void RefreshLoginKind();

    // Asks the player about a platform failure. If the same question is already open, its answer goes to all callers.
    // If no message box can be shown, OK is assumed after a moment.
    using Answered = std::function<void(bool isOk)>;
    void Ask(Ref_FreeBundleString id, std::string_view who, Answered answered, const Value& inserted = {});
    void AskAboutFailure(int32_t code, std::string_view who, Answered answered);
    void ShowQuestion(Ref_FreeBundleString id, const Value& inserted);
    void AnswerQuestion(Ref_FreeBundleString id, bool isOk);

    // Pause and resume
    Routine _Resume(double elapsedPauseSeconds);
    void StartResume(double elapsedPauseSeconds);
    void Failed_AuthResume(double elapsedPauseSeconds, int32_t code, const std::string& desc);
    void ContinueGame(double elapsedPauseSeconds, bool checkServerTimeGap, double backupPacketRecvTimeGap);
    void AskForNews();
    static Routine _GetLastLoginInfo();
    static eCommonResponse OnRes_GetLastLoginInfo(Ref_CmdResult cmdResult, GetLastLoginInfoRes& data);

    // The player's identity
    bool IsLoggedIn() const { return Status == eStatus::AuthLogin && IsAuthorized(); }
    bool IsLoggedInBy(eIDPCode code) const { return CurrentIDPCode == code && IsLoggedIn(); }
    Routine _DoAccountConnect();
    void Failed_AccountConnect(int32_t code, const std::string& desc);

    // Screens and permissions
    Routine _ShowNoticeView();
    Routine _ShowCouponPopup();
    Routine _CheckPermission(std::string permission, Ref_MessageBox failedMessage);

    // Friends, invitations, sharing, promotions
    Routine SetOrrinFriendInfosProcess();
    void TakeRegisteredFriends(const List<PzPlayer>& players);
    Routine PostBadgeProcess();
    Routine PostFeedProcess(std::string feedId, std::string title, std::string description, std::string imageUrl,
                            eOrrinShareType kind);
    Routine PostFeed_RoomShareProcess(Ref<Texture> texture);
    Routine _CheckOrrinSharePromotionReward(eOrrinShareType kind);
    Routine _EndingPromotion();
    Routine _CheckOrrinChannelFriend();
    Routine _AddOrrinChannelFriendProcess();
    Routine _GoogleLogin(Callback<> onSuccess);
    Routine _GoogleLogout(Callback<> onSuccess);
    Routine CallGoogleGames(eVtLock lock, void (PzGoogleGames::*call)(PzAnswer), Callback<> onSuccess);

    bool IsPlatformStarted = false;
    RoutineHandle platformStart;
    static constexpr double ReportAfterSeconds = 10;  // a start that takes longer is reported
    static inline int32_t PlatformSuccessCount = 0;   // logins in this run
    // The questions that Ask has shown and the player hasn't answered, each with the callers that wait for the answer.
    std::map<Ref_FreeBundleString, std::map<std::string, Answered, std::less<>>> questions;
    mutable int64_t authorizedFrame = -1;
    mutable bool isAuthorized = false;

    VtInfoDeskOption InfoDeskOption;
    bool isOptionRead = false;

    bool IsPauseToReConnectCheckMode = false;  // a pause has begun that may lead to a reconnect
    int32_t AuthLogin_ServerRevision = 0;      // the server's revision at the login
    bool IsServerRevisionAssigned = false;
    RoutineHandle resume;        // runs _Resume; the next pause stops it
    bool isResumeDue = false;    // the game is paused, or hasn't finished resuming
    bool wasUnfinished = false;  // whether the player had unfinished work when the pause began
    RoutineHandle permissionCheck;
    std::weak_ptr<bool> newsUnderWay;  // alive while the requests of AskForNews run

    Text serverPlayerId;
    mutable int64_t orrinUserId = 0, siwaUserId = 0, deviceUserId = 0;  // cached until the account changes

    int32_t API_VERSION = 0;
    Callback<> OnSuccessCheckPermissionFunc;

    bool IsEndingPromotionRoutine = false;
    static inline bool IsGoogleGameLoginProcess = false;
    static const VtGameReset reset;
    int32_t prevLevel = 0;
};
