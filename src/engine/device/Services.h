// The outside services that the game is given when it starts: the publisher's platform, and the services for crash
// reports, analytics, attribution, support and rewarded ads. One small interface for each area.
//
// All functions and callbacks run on the main thread. A callback may run before the function returns, later or never.
#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Callback.h"

struct PzResultCode {
    enum : int32_t {
        Success = 200,
        AuthFailure = 401,
        AlreadyUsedIDPAccount = 406,
        NetworkFailure = 1001,
        ServerTimeout = 2001,
        ServerConnectionFailed = 2004,
        InvalidParameter = 4000,
        ClientException = 4001,
        IdpAuthFailure = 4010,
        NotSupported = 5001,  // the friend's device takes no messages from games
        MonthlyUsageExceeded = 7001,
        DailyUsageExceeded = 7002,
        MessageBlocked = 7101,  // the friend has blocked game messages
        NotMessengerUser = 7202,
        UserCanceled = 9001,
        AppTerminate = 9900,  // the server has kicked the player
        Failure = 9999,
    };
};

struct PzResult {
    bool isSuccess = false;
    int32_t code = PzResultCode::Failure;
    std::string description;

    PzResult() = default;
    // Uses the code's default description.
    PzResult(int32_t code);
    PzResult(int32_t code, std::string description);
};
using PzAnswer = std::function<void(const PzResult&)>;

enum class PzIdpCode : int32_t { Guest = 0, Orrin = 1, SigninWithApple = 5 };
enum class PzOrrinAuthType : int32_t { OrrinAllType = 2 };  // log in by the messenger's app or on the web
struct PzIdpCodeString {
    static constexpr const char* Guest = "guest";
    static constexpr const char* Orrin = "orrin";
    static constexpr const char* SigninWithApple = "siwa";
};

// A player's profile at the identity provider. Each provider has its own subclass.
struct PzIdpProfile {
    std::string idpCode;  // one of PzIdpCodeString
    std::string idpUserId;
    virtual ~PzIdpProfile() = default;
};
struct PzOrrinProfile : PzIdpProfile {
    int64_t serviceUserId = 0;
    std::string uuid;
    std::string nickname;
    std::string thumbnailImageUrl;
    std::string profileImageUrl;
    bool isAllowedMessage = false;  // accepts messages from games
    bool isAppRegistered = false;   // whether this person plays the game
    int32_t remainingInviteCount = 0;
};
struct PzSigninWithAppleProfile : PzIdpProfile {};

struct PzPlayer {
    std::string playerId;
    std::shared_ptr<const PzIdpProfile> idpProfile;
};

struct PzOrrinUser {
    std::string uuid;
    std::string nickname;
};

// The session with the platform, and who is logged in.
class PzSession {
public:
    virtual ~PzSession() = default;
    // Starts the session, once per run. Also reports whether an account is already signed in.
    virtual void Start(std::function<void(const PzResult&, bool isAuthorized)> answer) = 0;
    // Resumes the session after a pause, or restarts it.
    virtual void Resume(PzAnswer answer) = 0;
    virtual void Pause(PzAnswer answer) = 0;
    virtual void Login(PzIdpCode provider, PzAnswer answer) = 0;
    virtual void LoginOrrin(PzOrrinAuthType type, PzAnswer answer) = 0;
    virtual void Logout(PzAnswer answer) = 0;
    // Links the current guest's account with a messenger account.
    virtual void Connect(PzAnswer answer) = 0;
    // Deletes the player's account.
    virtual void Unregister(PzAnswer answer) = 0;

    virtual bool IsLoggedIn() const = 0;
    // The player who is logged in; null while nobody is.
    virtual std::shared_ptr<const PzPlayer> GetCurrentPlayer() const = 0;
    // The token that proves the login to the game server. Empty while nobody is logged in. Never log it.
    virtual std::string GetAccessToken() const = 0;

    // Listeners receive the body of each push message from the platform.
    virtual void RegisterOnlinePushListener(const Callback<const Value&>& listener) = 0;
    virtual void UnregisterOnlinePushListener(const Callback<const Value&>& listener) = 0;
};

struct PzConfiguration {
    std::string appId;
    std::string appSecret;  // never to be logged
    std::string appVersion;
};

// The platform's data about this application and this device.
class PzApplication {
public:
    virtual ~PzApplication() = default;
    virtual const PzConfiguration& GetConfiguration() const = 0;
    virtual std::string GetDeviceId() const = 0;
    // The text stored under a key. If the key isn't set, the text's IsNone() is true.
    virtual Text GetAppOption(const std::string& key) const = 0;
};

// The messenger: friends, invitations, messages and the game's own channel. The messenger stores templates for its
// messages, and replaces the placeholders in a template with the `Arguments`.
class PzMessenger {
public:
    using Arguments = Dict<std::string, std::string>;
    virtual ~PzMessenger() = default;
    virtual bool IsOrrinTalkInstalled() const = 0;
    // The player's messenger friends who play this game.
    virtual void LoadFriendPlayers(std::function<void(const PzResult&, const List<PzPlayer>&)> answer) = 0;
    // Lets the player pick one friend, and sends this friend an invitation. The callback receives the friend.
    virtual void SendSingleInviteMessage(const std::string& templateId, const Arguments& arguments, bool asPopup,
                                         std::function<void(const PzResult&, const PzOrrinUser&)> answer) = 0;
    virtual void SendNewInviteMessage(const PzOrrinProfile& to, const std::string& templateId,
                                      const Arguments& arguments, PzAnswer answer) = 0;
    virtual void SendNewGameMessage(const PzOrrinProfile& to, const std::string& templateId, const Arguments& arguments,
                                    PzAnswer answer) = 0;
    // Lets the player choose whether friends may send game messages.
    virtual void ShowAllowMessageSettingView(std::function<void(const PzResult&, bool isAllowed)> answer) = 0;
    // Uploads an image file's bytes for use in the messenger's posts; the callback receives the image's URL.
    virtual void UploadGameImage(const std::string& image,
                                 std::function<void(const PzResult&, const std::string& url)> answer) = 0;
    virtual void AddChannelFriend(int32_t channelId, PzAnswer answer) = 0;
};

struct PzItem {
    std::string itemId;
    std::string itemCode;
    int64_t quantity = 0;
    int64_t validityTime = 0;
    int64_t expiryTime = 0;
    int32_t state = 0;
};

struct PzMessageState {
    enum : int32_t { Unread = 1, Read = 2, Expired = 4, Deleted = 8 };  // flags
};

struct PzMessage {
    static constexpr int64_t PageKeyInit = 0;  // asks for the first page
    static constexpr int64_t PageKeyEnd = -1;  // no page follows

    std::string messageId;
    std::string messageBoxId;
    int32_t state = PzMessageState::Unread;
    std::string senderId;
    std::string title;
    std::string body;
    List<PzItem> items;
    Value resourceMap;
    int64_t readTime = 0;  // Unix milliseconds, like all times here
    int64_t expiryTime = 0;
};

struct PzMessagePage {
    List<PzMessage> messages;
    int64_t nextPageKey = PzMessage::PageKeyEnd;
    int32_t maximumCount = 0;
    int32_t totalCount = 0;
};

// The players' mailboxes.
class PzMessageBox {
public:
    virtual ~PzMessageBox() = default;
    virtual void LoadUnreadMessageCount(const std::string& boxId,
                                        std::function<void(const PzResult&, int32_t count)> answer) = 0;
    // Loads a page of the mails that have one of the given states.
    virtual void LoadMessages(const std::string& boxId, int32_t states, int64_t pageKey, int32_t count,
                              std::function<void(const PzResult&, const PzMessagePage&)> answer) = 0;
    virtual void MarkAsReadMessages(const List<PzMessage>& messages, PzAnswer answer) = 0;
    virtual void DeleteMessages(const List<PzMessage>& messages, PzAnswer answer) = 0;
};

// The platform's own screens in front of the game. Each calls back when the player has closed it.
class PzViews {
public:
    using LinkAnswer = std::function<void(const PzResult&, const std::string& deepLink)>;
    virtual ~PzViews() = default;
    virtual void ShowStartingPromotionPopups(LinkAnswer answer) = 0;
    virtual void ShowEndingPromotionPopups(LinkAnswer answer) = 0;
    virtual void ShowNoticeView(LinkAnswer answer) = 0;
    virtual void ShowCouponPopup(PzAnswer answer) = 0;
    virtual void ShowInAppWebView(const std::string& url,
                                  std::function<void(const PzResult&, const std::string& content)> answer) = 0;
};

enum class PzPushOption : int32_t { Player = 0, Night = 1 };

class PzPush {
public:
    virtual ~PzPush() = default;
    virtual bool IsPushEnabled(PzPushOption option) const = 0;
    virtual void EnablePush(PzPushOption option, bool isOn, PzAnswer answer) = 0;
};

// The platform's counters and logs of player activity.
class PzLog {
public:
    virtual ~PzLog() = default;
    virtual void WriteActionLog(const Value& log, PzAnswer answer) = 0;
    // Adds to a counter. The label may be none.
    virtual void AccumulateValue(const std::string& category, const std::string& action, const Text& label,
                                 int64_t amount) = 0;
};

// The device's own games service. It defines the ids of the achievements.
class PzGoogleGames {
public:
    virtual ~PzGoogleGames() = default;
    virtual bool IsGamesLoggedIn() const = 0;
    virtual void LoginGames(PzAnswer answer) = 0;
    virtual void LogoutGames(PzAnswer answer) = 0;
    virtual void UnlockAchievement(const std::string& id) = 0;
    virtual void SetAchievementSteps(const std::string& id, int32_t steps) = 0;
    virtual void IncrementAchievement(const std::string& id, int32_t steps) = 0;
    virtual void ShowAchievements() = 0;
};

// Receives error reports. Its calls never fail and have no callbacks.
class CrashReports {
public:
    virtual ~CrashReports() = default;
    virtual void WriteLine(const std::string& text) = 0;
    virtual void SetKey(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    // Reports an error that the game has handled.
    virtual void Record(const std::string& name, const std::string& reason, const std::string& stack) = 0;
};

// Collects events about players, and uses them to choose special sales offers for each player.
class Analytics {
public:
    virtual ~Analytics() = default;
    // Queues an event for the next upload. The arguments have a fixed order; an empty Value stands for a missing one.
    virtual void Stash(const std::string& event, const Value::Items& arguments) = 0;
    // Uploads the queued events. With checkInterval, only if enough time has passed since the last upload.
    virtual void Upload(bool checkInterval) = 0;

    // Asks whether there are offers for a player. The code is 1 if there are.
    virtual void QueryOffers(const std::string& playerId, std::function<void(int32_t code)> answer) = 0;
    // The next two functions show an offer in the given language, and call back when the player has closed it.
    virtual void ShowLatestOffer(const std::string& playerId, const std::string& language,
                                 std::function<void(const std::string& response)> answer) = 0;
    virtual void ShowOffer(const std::string& playerId, const std::string& language, int32_t offerId,
                           std::function<void(const std::string& response)> answer) = 0;
    virtual void ReportOfferOpened(int32_t offerId, std::function<void()> answer) = 0;
    virtual void SetOfferHiddenToday(int32_t offerId, bool isHidden) = 0;
};

struct AttributionSettings {
    std::string appToken;
    bool isProduction = true;
    int32_t logLevel = 3;
    bool sendInBackground = false;
    bool launchDeferredDeeplink = true;
    bool eventBuffering = false;
};

struct AttributionEvent {
    std::string token;
    Dict<std::string, std::string> callbackParameters;
};

// Install attribution: which campaign brought a player, and what they did afterwards.
class Attribution {
public:
    virtual ~Attribution() = default;
    // Starts the attribution. Calling this again changes nothing.
    virtual void StartAttribution(const AttributionSettings& settings) = 0;
    virtual void TrackEvent(const AttributionEvent& event) = 0;
};

// Customer support: FAQs and conversations. Each page takes a map of settings that identifies the player.
class Support {
public:
    virtual ~Support() = default;
    virtual void InstallSupport(const std::string& apiKey, const std::string& domain, const std::string& appId) = 0;
    virtual void RequestUnreadMessagesCount() = 0;
    virtual void ShowFAQs(const Value& settings) = 0;
    virtual void ShowSingleFAQ(const std::string& publishId, const Value& settings) = 0;
    virtual void ShowFAQSection(const std::string& publishId, const Value& settings) = 0;
    virtual void ShowConversation(const Value& settings) = 0;
};

class AdRewards {
public:
    virtual ~AdRewards() = default;
    virtual void StartAdRewards() = 0;
};

// All outside services, for example `Services::Get().session->Login(...)`. Only `support` can be null.
struct Services {
    PzSession* session;
    PzApplication* application;
    PzMessenger* messenger;
    PzMessageBox* messageBox;
    PzViews* views;
    PzPush* push;
    PzLog* log;
    PzGoogleGames* games;
    CrashReports* crashReports;
    Analytics* analytics;
    Attribution* attribution;
    Support* support;
    AdRewards* adRewards;

    // Set by the library that provides the default services. Called when services are needed but none are installed.
    static inline void (*installDefaults)() = nullptr;

    // The services in use.
    static Services& Get();
    // Installs other services and returns the previous ones.
    static Services Use(const Services& services);
};
