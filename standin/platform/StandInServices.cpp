/*
 * Imitates the platform's services in memory. Operations with an answer go through Reply and do
 * their work in its callback, so state changes when the answer arrives, and only if it is a
 * success. Such a callback first changes the state, then runs the change handler if one is set,
 * and then answers, so the caller already sees the new state. A scripted failure or a missing
 * answer thus leaves the player, mails and settings as they were. Operations without an answer are
 * just recorded for tests to inspect.
 */
#include "standin/platform/StandInServices.h"

#include "engine/base/Log.h"

namespace {

// Converts a map of texts into a Value for the list of recorded calls.
Value Recorded(const Dict<std::string, std::string>& texts) {
    // Starting from an empty map records a call without texts as a map, too.
    Value value = Value::EmptyMap();
    for (auto& [name, text] : texts) value[name] = text;
    return value;
}

Value Recorded(const List<PzMessage>& messages) {
    Value value = Value::EmptyList();
    // The id is enough to tell which mails a call was about.
    for (auto& message : messages) value.Add(message.messageId);
    return value;
}

// If a program has not installed any services, Services::Get() creates a StandInServices.
const bool isDefault = (Services::installDefaults = [] { new StandInServices; });

}  // namespace

StandInServices::StandInServices() {
    orrinProfile.idpCode = PzIdpCodeString::Orrin;
    // This object takes every place in the set of services. Use returns the previous set, which
    // the destructor puts back, so overlapping instances must be destroyed in reverse order.
    before = Services::Use({this, this, this, this, this, this, this, this, this, this, this, this, this});
}

StandInServices::~StandInServices() { Services::Use(before); }

// Builds a new player instead of changing the current one, so code that still holds the old
// pointer sees no change. A provider other than Orrin and Apple gives a guest.
void StandInServices::SetPlayer(PzIdpCode provider) {
    auto known = std::make_shared<PzPlayer>();
    known->playerId = playerId;
    if (provider == PzIdpCode::Orrin) {
        // This is a copy. Later changes to orrinProfile don't reach the player by themselves,
        // which is why ShowAllowMessageSettingView replaces the player.
        known->idpProfile = std::make_shared<PzOrrinProfile>(orrinProfile);
    } else {
        bool apple = provider == PzIdpCode::SigninWithApple;
        // Both branches become a pointer to the base profile, but the object keeps its real type,
        // so a dynamic_cast can still recognise an Apple profile.
        auto profile = apple ? std::make_shared<PzSigninWithAppleProfile>() : std::make_shared<PzIdpProfile>();
        profile->idpCode = apple ? PzIdpCodeString::SigninWithApple : PzIdpCodeString::Guest;
        // Takes the part before the first dot: "12.34" gives "12". Without a dot, find returns
        // npos, and the whole id is used.
        profile->idpUserId = playerId.substr(0, playerId.find('.'));
        known->idpProfile = profile;
    }
    UsePlayer(known);
}

// A null `now` means that nobody is logged in. The player is replaced before onChanged runs, so
// the handler can already read the new one.
void StandInServices::UsePlayer(std::shared_ptr<const PzPlayer> now) {
    player = std::move(now);
    if (onChanged) onChanged();
}

// The session.

void StandInServices::Start(std::function<void(const PzResult&, bool)> answer) {
    // The second value tells whether a player is still logged in. It is false after a failure,
    // even if there is a player.
    Reply("Start", {}, [=, this](const PzResult& result) { answer(result, result.isSuccess && player); });
}

void StandInServices::Resume(PzAnswer answer) { Reply("Resume", {}, std::move(answer)); }
void StandInServices::Pause(PzAnswer answer) { Reply("Pause", {}, std::move(answer)); }

void StandInServices::Login(PzIdpCode provider, PzAnswer answer) {
    Reply("Login", {int32_t(provider)}, [=, this](const PzResult& result) {
        if (result.isSuccess) SetPlayer(provider);
        if (answer) answer(result);
    });
}

void StandInServices::LoginOrrin(PzOrrinAuthType type, PzAnswer answer) {
    Reply("LoginOrrin", {int32_t(type)}, [=, this](const PzResult& result) {
        if (result.isSuccess) SetPlayer(PzIdpCode::Orrin);
        if (answer) answer(result);
    });
}

void StandInServices::Logout(PzAnswer answer) {
    Reply("Logout", {}, [=, this](const PzResult& result) {
        if (result.isSuccess) UsePlayer(nullptr);
        if (answer) answer(result);
    });
}

// Gives the player an Orrin profile but takes the id from playerId, as each login does. A guest
// therefore keeps the same id unless a test changes playerId in between.
void StandInServices::Connect(PzAnswer answer) {
    Reply("Connect", {}, [=, this](const PzResult& result) {
        if (result.isSuccess) SetPlayer(PzIdpCode::Orrin);
        if (answer) answer(result);
    });
}

// Has the same effect as Logout: the player is gone, but mails, push options and the games login
// stay.
void StandInServices::Unregister(PzAnswer answer) {
    Reply("Unregister", {}, [=, this](const PzResult& result) {
        if (result.isSuccess) UsePlayer(nullptr);
        if (answer) answer(result);
    });
}

Text StandInServices::GetAppOption(const std::string& key) const {
    auto option = appOptions.find(key);
    return option == appOptions.end() ? Text() : Text(option->second);
}

// The messenger.

void StandInServices::LoadFriendPlayers(std::function<void(const PzResult&, const List<PzPlayer>&)> answer) {
    // `friends` is read when the answer is given, so a test can still change it after the call.
    // `answer` is called without a check and must not be empty.
    Reply("LoadFriendPlayers", {},
          [=, this](const PzResult& result) { answer(result, result.isSuccess ? friends : List<PzPlayer>()); });
}

void StandInServices::SendSingleInviteMessage(const std::string& templateId, const Arguments& arguments, bool asPopup,
                                              std::function<void(const PzResult&, const PzOrrinUser&)> answer) {
    Reply("SendSingleInviteMessage", {templateId, Recorded(arguments), asPopup},
          [=, this](const PzResult& result) { answer(result, result.isSuccess ? pickedFriend : PzOrrinUser()); });
}

void StandInServices::SendNewInviteMessage(const PzOrrinProfile& to, const std::string& templateId,
                                           const Arguments& arguments, PzAnswer answer) {
    // Of the recipient, only the uuid is recorded, so tests compare that and not the whole
    // profile.
    Reply("SendNewInviteMessage", {to.uuid, templateId, Recorded(arguments)}, std::move(answer));
}

void StandInServices::SendNewGameMessage(const PzOrrinProfile& to, const std::string& templateId,
                                         const Arguments& arguments, PzAnswer answer) {
    Reply("SendNewGameMessage", {to.uuid, templateId, Recorded(arguments)}, std::move(answer));
}

void StandInServices::ShowAllowMessageSettingView(std::function<void(const PzResult&, bool)> answer) {
    Reply("ShowAllowMessageSettingView", {}, [=, this](const PzResult& result) {
        if (result.isSuccess) {  // the player has allowed or blocked messages from games
            // The screen has no choice to make here, so each success flips the setting: blocked
            // becomes allowed, and the next success blocks again. orrinProfile is changed too, so
            // that later logins carry the new setting.
            orrinProfile.isAllowedMessage = isMessageAllowed = !isMessageAllowed;
            // Guests, Apple players and a missing player have no Orrin profile to update. For
            // them, only the stored setting changes.
            if (player && dynamic_cast<const PzOrrinProfile*>(player->idpProfile.get())) {
                auto changed = std::make_shared<PzPlayer>(*player);
                changed->idpProfile = std::make_shared<PzOrrinProfile>(orrinProfile);
                // Assigned directly and not through UsePlayer, which would run onChanged a second
                // time. The call below also covers players without an Orrin profile.
                player = changed;
            }
            if (onChanged) onChanged();
        }
        // After a failure, this reports the unchanged setting.
        answer(result, isMessageAllowed);
    });
}

void StandInServices::UploadGameImage(const std::string& image,
                                      std::function<void(const PzResult&, const std::string&)> answer) {
    // Records the image's size instead of its bytes, which keeps the list of calls small.
    Reply("UploadGameImage", {image.size()},
          [=, this](const PzResult& result) { answer(result, result.isSuccess ? uploadedImageUrl : std::string()); });
}

void StandInServices::AddChannelFriend(int32_t channelId, PzAnswer answer) {
    Reply("AddChannelFriend", {channelId}, std::move(answer));
}

// The mailboxes.

void StandInServices::LoadUnreadMessageCount(const std::string& boxId,
                                             std::function<void(const PzResult&, int32_t)> answer) {
    Reply("LoadUnreadMessageCount", {boxId}, [=, this](const PzResult& result) {
        auto unread = [&](const PzMessage& mail) {
            // & binds more tightly than &&, so this tests the Unread bit of mails in the given
            // box.
            return mail.messageBoxId == boxId && mail.state & PzMessageState::Unread;
        };
        answer(result, result.isSuccess ? int32_t(std::ranges::count_if(Mails(), unread)) : 0);
    });
}

// A page key is the number of mails before the page.
void StandInServices::LoadMessages(const std::string& boxId, int32_t states, int64_t pageKey, int32_t count,
                                   std::function<void(const PzResult&, const PzMessagePage&)> answer) {
    // Filters by box and state first and then cuts out the page. With five matching mails and a
    // count of 2, key 0 gives places 0 and 1 and the next key 2. Key 4 gives just place 4, and
    // since 4 + 2 isn't below 5, no next key is set.
    Reply("LoadMessages", {boxId, states, pageKey, count}, [=, this](const PzResult& result) {
        PzMessagePage page;
        if (!result.isSuccess) return answer(result, page);
        page.messages = List<PzMessage>::Empty();
        page.maximumCount = maximumMessageCount;
        for (auto& mail : Mails()) {
            // `states` is a bit mask: one common bit is enough for a mail to match.
            if (mail.messageBoxId != boxId || !(mail.state & states)) continue;
            // Counts matches outside the page as well, so the loop must run to the end. A negative
            // pageKey fetches no mails and yields only the total.
            int64_t place = page.totalCount++;
            if (pageKey >= 0 && place >= pageKey && place < pageKey + count) page.messages.push_back(mail);
        }
        if (pageKey >= 0 && pageKey + count < page.totalCount) page.nextPageKey = pageKey + count;
        answer(result, page);
    });
}

void StandInServices::MarkAsReadMessages(const List<PzMessage>& read, PzAnswer answer) {
    Reply("MarkAsReadMessages", {Recorded(read)}, [=, this](const PzResult& result) {
        for (auto& mail : Mails()) {
            bool isRead =
                std::any_of(read.begin(), read.end(), [&](auto& other) { return other.messageId == mail.messageId; });
            // Swaps the Unread bit for Read and keeps all other bits of the state. The mails are
            // matched by id, because the caller may pass its own copies.
            if (result.isSuccess && isRead) mail.state = (mail.state & ~PzMessageState::Unread) | PzMessageState::Read;
        }
        // Runs after a failure as well, although no mail has changed then.
        if (onMessagesChanged) onMessagesChanged();
        if (answer) answer(result);
    });
}

void StandInServices::DeleteMessages(const List<PzMessage>& deleted, PzAnswer answer) {
    Reply("DeleteMessages", {Recorded(deleted)}, [=, this](const PzResult& result) {
        if (result.isSuccess) {
            // An id that isn't in the mailbox removes nothing and doesn't make the call fail.
            for (auto& gone : deleted)
                std::erase_if(Mails(), [&](auto& mail) { return mail.messageId == gone.messageId; });
        }
        if (onMessagesChanged) onMessagesChanged();
        if (answer) answer(result);
    });
}

// The platform's screens.

void StandInServices::ShowStartingPromotionPopups(LinkAnswer answer) {
    // The link is passed on whatever the result is, so callers must look at the result first.
    // ShowNoticeView does the same.
    Reply("ShowStartingPromotionPopups", {}, [=, this](const PzResult& result) { answer(result, deepLink); });
}

void StandInServices::ShowEndingPromotionPopups(LinkAnswer answer) {
    Reply("ShowEndingPromotionPopups", {}, [=, this](const PzResult& result) {
        answer(result, deepLink);
        // Comes after the answer, so the caller has dealt with the link before the exit is
        // offered.
        if (offerExit) offerExit();
    });
}

void StandInServices::ShowNoticeView(LinkAnswer answer) {
    Reply("ShowNoticeView", {}, [=, this](const PzResult& result) { answer(result, deepLink); });
}

void StandInServices::ShowCouponPopup(PzAnswer answer) {
    Reply("ShowCouponPopup", {}, [=, this](const PzResult& result) {
        // The test's couponPopup takes over the duty to call `answer`. Without one, or after a
        // failure, the result is passed on directly.
        if (result.isSuccess && couponPopup) return couponPopup(answer);
        answer(result);
    });
}

void StandInServices::ShowInAppWebView(const std::string& url,
                                       std::function<void(const PzResult&, const std::string&)> answer) {
    Reply("ShowInAppWebView", {url}, [=, this](const PzResult& result) { answer(result, webViewContent); });
}

// Push notifications and logs.

bool StandInServices::IsPushEnabled(PzPushOption option) const {
    auto known = pushOptions.find(option);
    // An option that was never set counts as off.
    return known != pushOptions.end() && known->second;
}

void StandInServices::EnablePush(PzPushOption option, bool isOn, PzAnswer answer) {
    Reply("EnablePush", {int32_t(option), isOn}, [=, this](const PzResult& result) {
        if (result.isSuccess) pushOptions[option] = isOn;
        // Runs after a failure too, when the option still has its old value.
        if (onChanged) onChanged();
        if (answer) answer(result);
    });
}

void StandInServices::WriteActionLog(const Value& log, PzAnswer answer) {
    Reply("WriteActionLog", {log}, std::move(answer));
}

void StandInServices::AccumulateValue(const std::string& category, const std::string& action, const Text& label,
                                      int64_t amount) {
    // The qualifier is needed because this class has its own Record, for crash reports, which
    // hides the inherited one.
    StandIn::Record("AccumulateValue", {category, action, label, amount});
}

// The device's games service.

void StandInServices::LoginGames(PzAnswer answer) {
    Reply("LoginGames", {}, [=, this](const PzResult& result) {
        // A failed login leaves the flag alone, so an earlier login stays valid.
        if (result.isSuccess) isGamesLoggedIn = true;
        if (answer) answer(result);
    });
}

void StandInServices::LogoutGames(PzAnswer answer) {
    Reply("LogoutGames", {}, [=, this](const PzResult& result) {
        if (result.isSuccess) isGamesLoggedIn = false;
        if (answer) answer(result);
    });
}

void StandInServices::UnlockAchievement(const std::string& id) { StandIn::Record("UnlockAchievement", {id}); }
void StandInServices::SetAchievementSteps(const std::string& id, int32_t steps) {
    StandIn::Record("SetAchievementSteps", {id, steps});
}
void StandInServices::IncrementAchievement(const std::string& id, int32_t steps) {
    StandIn::Record("IncrementAchievement", {id, steps});
}
void StandInServices::ShowAchievements() { StandIn::Record("ShowAchievements"); }

// Crash reports, events and support.

void StandInServices::WriteLine(const std::string& text) { StandIn::Record("WriteLine", {text}); }
void StandInServices::SetKey(const std::string& key, const std::string& value) {
    StandIn::Record("SetKey", {key, value});
}
void StandInServices::SetUserId(const std::string& userId) { StandIn::Record("SetUserId", {userId}); }

void StandInServices::Record(const std::string& name, const std::string& reason, const std::string& stack) {
    // Writes to the log as well, so that a crash report shows up even if no test looks at the
    // recorded calls.
    LogInfo("Crash report: " + name + ": " + reason);
    StandIn::Record("Record", {name, reason, stack});
}

void StandInServices::Stash(const std::string& event, const Value::Items& arguments) {
    // The arguments form one nested list after the event's name. They aren't appended one by one.
    StandIn::Record("Stash", {event, arguments});
}
void StandInServices::Upload(bool checkInterval) { StandIn::Record("Upload", {checkInterval}); }

void StandInServices::QueryOffers(const std::string& playerId, std::function<void(int32_t)> answer) {
    // The caller gets a single number: offerCode after a success, otherwise the failure's own
    // code.
    Reply("QueryOffers", {playerId},
          [=, this](const PzResult& result) { answer(result.isSuccess ? offerCode : result.code); });
}

void StandInServices::ShowLatestOffer(const std::string& playerId, const std::string& language,
                                      std::function<void(const std::string&)> answer) {
    // The answer's description is all that the caller receives. A test scripts the text through
    // StandInAnswer::description; if that is empty, the default text for the code arrives.
    // ShowOffer works the same way.
    Reply("ShowLatestOffer", {playerId, language}, [=](const PzResult& result) { answer(result.description); });
}

void StandInServices::ShowOffer(const std::string& playerId, const std::string& language, int32_t offerId,
                                std::function<void(const std::string&)> answer) {
    Reply("ShowOffer", {playerId, language, offerId}, [=](const PzResult& result) { answer(result.description); });
}

void StandInServices::ReportOfferOpened(int32_t offerId, std::function<void()> answer) {
    // The result is ignored, so the caller goes on after a failure, too.
    Reply("ReportOfferOpened", {offerId}, [=](const PzResult&) {
        if (answer) answer();
    });
}

void StandInServices::SetOfferHiddenToday(int32_t offerId, bool isHidden) {
    StandIn::Record("SetOfferHiddenToday", {offerId, isHidden});
}

void StandInServices::StartAttribution(const AttributionSettings& settings) {
    // The settings are recorded as separate values, so tests find them by position. A new setting
    // belongs at the end.
    StandIn::Record("StartAttribution",
                    {settings.appToken, settings.isProduction, settings.logLevel, settings.sendInBackground,
                     settings.launchDeferredDeeplink, settings.eventBuffering});
}

void StandInServices::TrackEvent(const AttributionEvent& event) {
    // Keeps just the token and the callback parameters of the event.
    StandIn::Record("TrackEvent", {event.token, Recorded(event.callbackParameters)});
}

void StandInServices::InstallSupport(const std::string& apiKey, const std::string& domain, const std::string& appId) {
    StandIn::Record("InstallSupport", {apiKey, domain, appId});
}

// This is only recorded: no unread count is reported back from here.
void StandInServices::RequestUnreadMessagesCount() { StandIn::Record("RequestUnreadMessagesCount"); }
void StandInServices::ShowFAQs(const Value& settings) { StandIn::Record("ShowFAQs", {settings}); }
void StandInServices::ShowSingleFAQ(const std::string& id, const Value& settings) {
    StandIn::Record("ShowSingleFAQ", {id, settings});
}
void StandInServices::ShowFAQSection(const std::string& id, const Value& settings) {
    StandIn::Record("ShowFAQSection", {id, settings});
}
void StandInServices::ShowConversation(const Value& settings) { StandIn::Record("ShowConversation", {settings}); }
void StandInServices::StartAdRewards() { StandIn::Record("StartAdRewards"); }
