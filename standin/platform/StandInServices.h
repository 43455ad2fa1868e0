// Stand-ins for all outside services, for tests and local play. They remember the login, friends, mails and settings.
// The constructor installs them and the destructor restores the previous services.
#pragma once

#include "standin/platform/StandIn.h"

// One object implements all the interfaces listed here, so they answer from the same fields:
// `player` alone decides what IsLoggedIn, GetCurrentPlayer and GetAccessToken return. The data
// fields are public, and a test can set them before the game asks. If two interfaces declared a
// method with the same name and parameters, a single override would serve both, so similar methods
// such as Logout and LogoutGames need different names.
class StandInServices final : public StandIn,
                              public PzSession,
                              public PzApplication,
                              public PzMessenger,
                              public PzMessageBox,
                              public PzViews,
                              public PzPush,
                              public PzLog,
                              public PzGoogleGames,
                              public CrashReports,
                              public Analytics,
                              public Attribution,
                              public Support,
                              public AdRewards {
public:
    // Since each object puts back what was installed before it, objects whose lives overlap must
    // be destroyed in the reverse order of their creation. Otherwise an older object would restore
    // its services while a newer one is in use.
    StandInServices();
    ~StandInServices() override;

    // The data that the answers are made from.
    PzConfiguration configuration{"stand-in", "stand-in", "1.0.0"};
    std::string deviceId = "stand-in-device";
    std::string playerId = "1000001.standin";
    std::string accessToken = "stand-in-token";
    // The player is const, so new data needs a new object instead of a change to this one. Whoever
    // still holds the old pointer keeps the old data and can compare the two.
    std::shared_ptr<const PzPlayer> player;  // who is logged in; null if nobody is
    PzOrrinProfile orrinProfile;             // the player's messenger profile
    std::map<std::string, std::string> appOptions;
    bool isOrrinTalkInstalled = false;
    List<PzPlayer> friends = List<PzPlayer>::Empty();
    PzOrrinUser pickedFriend;  // whom the player picks for an invitation
    bool isMessageAllowed = true;
    std::string uploadedImageUrl = "http://127.0.0.1/image.jpg";
    std::vector<PzMessage> messages;                       // in all mailboxes, the newest first
    // Returns a reference, so that the mails can be changed where they are stored. The vector must
    // therefore exist for as long as the caller of Mails() works with it.
    std::function<std::vector<PzMessage>&()> getMessages;  // if set, provides the mails in place of `messages`
    std::function<void()> onMessagesChanged;               // called when the player has read or deleted mails
    std::function<void()> onChanged;                       // called after a login, a logout or a changed setting
    int32_t maximumMessageCount = 1000;
    std::string deepLink;             // promotions and notices answer as if the player had touched this link
    std::function<void()> offerExit;  // called after ShowEndingPromotionPopups, to ask whether to quit the game
    std::string webViewContent;
    // Asks the player for a coupon's code. If this isn't set, the stand-in acts as if a code had been accepted.
    std::function<void(PzAnswer closed)> couponPopup;
    // IsPushEnabled is const and can't use operator[] on this map, which would insert a missing
    // option. It has to look the option up with find or at.
    std::map<PzPushOption, bool> pushOptions{{PzPushOption::Player, true}, {PzPushOption::Night, false}};
    bool isGamesLoggedIn = false;
    int32_t offerCode = 0;

    // Sends a push to the player.
    void SendOnlinePush(const Value& body) { pushListeners(body); }

    // The result goes to `answer`, not to a return value. The signature doesn't say whether
    // `answer` runs before or after this method returns, so callers must work with both orders.
    void Start(std::function<void(const PzResult&, bool)> answer) override;
    void Resume(PzAnswer answer) override;
    void Pause(PzAnswer answer) override;
    void Login(PzIdpCode provider, PzAnswer answer) override;
    void LoginOrrin(PzOrrinAuthType type, PzAnswer answer) override;
    void Logout(PzAnswer answer) override;
    void Connect(PzAnswer answer) override;
    void Unregister(PzAnswer answer) override;
    // There is no separate login flag. A second one could contradict `player`, for example by
    // reporting a login while GetCurrentPlayer returns null.
    bool IsLoggedIn() const override { return player != nullptr; }
    std::shared_ptr<const PzPlayer> GetCurrentPlayer() const override { return player; }
    std::string GetAccessToken() const override { return player ? accessToken : std::string(); }
    // Registering doesn't depend on a login, and SendOnlinePush doesn't check `player` either.
    // Listeners are therefore called even while nobody is logged in.
    void RegisterOnlinePushListener(const Callback<const Value&>& listener) override { pushListeners.Add(listener); }
    // Takes the same kind of callback as the registration, because the listener is identified by
    // the callback itself and not by a handle.
    void UnregisterOnlinePushListener(const Callback<const Value&>& listener) override {
        pushListeners.Remove(listener);
    }

    // Returns a reference to the public field. A caller that keeps it sees later changes to
    // `configuration`, and must not use it after this object is gone.
    const PzConfiguration& GetConfiguration() const override { return configuration; }
    std::string GetDeviceId() const override { return deviceId; }
    Text GetAppOption(const std::string& key) const override;

    bool IsOrrinTalkInstalled() const override { return isOrrinTalkInstalled; }
    void LoadFriendPlayers(std::function<void(const PzResult&, const List<PzPlayer>&)> answer) override;
    void SendSingleInviteMessage(const std::string& templateId, const Arguments& arguments, bool asPopup,
                                 std::function<void(const PzResult&, const PzOrrinUser&)> answer) override;
    void SendNewInviteMessage(const PzOrrinProfile& to, const std::string& templateId, const Arguments& arguments,
                              PzAnswer answer) override;
    void SendNewGameMessage(const PzOrrinProfile& to, const std::string& templateId, const Arguments& arguments,
                            PzAnswer answer) override;
    void ShowAllowMessageSettingView(std::function<void(const PzResult&, bool)> answer) override;
    void UploadGameImage(const std::string& image,
                         std::function<void(const PzResult&, const std::string&)> answer) override;
    void AddChannelFriend(int32_t channelId, PzAnswer answer) override;

    void LoadUnreadMessageCount(const std::string& boxId,
                                std::function<void(const PzResult&, int32_t)> answer) override;
    void LoadMessages(const std::string& boxId, int32_t states, int64_t pageKey, int32_t count,
                      std::function<void(const PzResult&, const PzMessagePage&)> answer) override;
    void MarkAsReadMessages(const List<PzMessage>& read, PzAnswer answer) override;
    void DeleteMessages(const List<PzMessage>& deleted, PzAnswer answer) override;

    void ShowStartingPromotionPopups(LinkAnswer answer) override;
    void ShowEndingPromotionPopups(LinkAnswer answer) override;
    void ShowNoticeView(LinkAnswer answer) override;
    void ShowCouponPopup(PzAnswer answer) override;
    void ShowInAppWebView(const std::string& url,
                          std::function<void(const PzResult&, const std::string&)> answer) override;

    bool IsPushEnabled(PzPushOption option) const override;
    void EnablePush(PzPushOption option, bool isOn, PzAnswer answer) override;

    void WriteActionLog(const Value& log, PzAnswer answer) override;
    void AccumulateValue(const std::string& category, const std::string& action, const Text& label,
                         int64_t amount) override;

    // This login is independent of `player`. A test can combine them freely, for example a
    // logged-in player without a games login.
    bool IsGamesLoggedIn() const override { return isGamesLoggedIn; }
    void LoginGames(PzAnswer answer) override;
    void LogoutGames(PzAnswer answer) override;
    // This method and the three after it have neither a return value nor a callback, so the game
    // can't learn from them whether the call had an effect.
    void UnlockAchievement(const std::string& id) override;
    void SetAchievementSteps(const std::string& id, int32_t steps) override;
    void IncrementAchievement(const std::string& id, int32_t steps) override;
    void ShowAchievements() override;

    void WriteLine(const std::string& text) override;
    void SetKey(const std::string& key, const std::string& value) override;
    void SetUserId(const std::string& userId) override;
    void Record(const std::string& name, const std::string& reason, const std::string& stack) override;

    void Stash(const std::string& event, const Value::Items& arguments) override;
    void Upload(bool checkInterval) override;
    void QueryOffers(const std::string& playerId, std::function<void(int32_t)> answer) override;
    void ShowLatestOffer(const std::string& playerId, const std::string& language,
                         std::function<void(const std::string&)> answer) override;
    void ShowOffer(const std::string& playerId, const std::string& language, int32_t offerId,
                   std::function<void(const std::string&)> answer) override;
    void ReportOfferOpened(int32_t offerId, std::function<void()> answer) override;
    void SetOfferHiddenToday(int32_t offerId, bool isHidden) override;

    void StartAttribution(const AttributionSettings& settings) override;
    void TrackEvent(const AttributionEvent& event) override;

    void InstallSupport(const std::string& apiKey, const std::string& domain, const std::string& appId) override;
    // Takes no callback, unlike LoadUnreadMessageCount, so a count can't be handed back through
    // this call.
    void RequestUnreadMessagesCount() override;
    void ShowFAQs(const Value& settings) override;
    void ShowSingleFAQ(const std::string& publishId, const Value& settings) override;
    void ShowFAQSection(const std::string& publishId, const Value& settings) override;
    void ShowConversation(const Value& settings) override;

    void StartAdRewards() override;

private:
    void SetPlayer(PzIdpCode provider);
    void UsePlayer(std::shared_ptr<const PzPlayer> now);
    // Chooses the source again at each call, because a test may set or clear `getMessages` at any
    // time. Code that reads or changes mails should go through here: if it used `messages`
    // directly, it would miss the mails that `getMessages` provides. Don't keep the reference for
    // later, since the next call may return another vector.
    std::vector<PzMessage>& Mails() { return getMessages ? getMessages() : messages; }

    // Filled by RegisterOnlinePushListener and called by SendOnlinePush, which passes the body on
    // unchanged.
    Event<const Value&> pushListeners;
    // The services that were installed before this object, kept so that the destructor can put
    // them back.
    Services before{};
};
