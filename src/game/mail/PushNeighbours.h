// What the platform's notices change in rooms above. Where nobody answers, a notice passes without effect.
#pragma once

#include "core/Properties.h"
#include "data/Neighbour.h"
#include "engine/scene/Callback.h"
#include "generated/net/guild.h"

struct GuestBook;
struct VtOnlinePush_FoodPush;
struct VtOnlinePush_Market;

// The counts behind the badges of guest book, timeline and main menu. The contexts of these hold them.
class SocialBadges : public Neighbour<SocialBadges> {
public:
    virtual PropertyInt& GuestBookArticles() = 0;  // CDGuestBook.UnreadArticleCount
    virtual PropertyInt& GuestBookNotices() = 0;   // CDGuestBook.NoticeCount
    virtual PropertyInt& GuestBookUnread() = 0;    // CDGuestBook.UnreadCount: both together
    virtual PropertyInt& GuildBoard() = 0;         // CDGuestBook.GuildUnreadCount
    virtual PropertyInt& TimelineArticles() = 0;   // CDTimeline.NewArticleCount
    virtual PropertyInt& TimelineNotices() = 0;    // CDTimeline.NoticeCount
    virtual PropertyInt& TimelineAlarm() = 0;      // CDMainMenu.TimelineAlarmCount
    virtual PropertyInt& SocialAlarm() = 0;        // CDMainMenu.SocialAlarmCount
    virtual void CheckGuestBookAlarm() = 0;        // sounds when something is unread
};

// The food that the player has put out at home, by the server's key of its object.
class ServedFood : public Neighbour<ServedFood> {
public:
    // Notes who has eaten. What is left; none when the player has no such object.
    virtual std::optional<int32_t> SetFoodInfo(const VtOnlinePush_FoodPush& eaten) = 0;
    virtual std::string GetItemName(int64_t key) const = 0;
    virtual void ApplyContextData(int64_t key) = 0;  // the displayed object shows its new state, where there is one
    virtual bool IsEditMode() const = 0;
    virtual void AddCleanFoodBalloon(int64_t key) = 0;  // over the displayed object, where there is one
    virtual void SetAbleRefreshEmptyList() = 0;         // the list of empty plates can be loaded again
};

class FriendRelations : public Neighbour<FriendRelations> {
public:
    virtual void AddBlockerNimboFriend(const Text& playerId) = 0;
    virtual void RemoveBlockerNimboFriend(const Text& playerId) = 0;
    // Somebody follows the player, or does no longer: who is followed back is a friend.
    virtual void UpdateFriendRelation(const Text& playerId, bool isAddFriend) = 0;
    // Whose home the player is visiting.
    virtual Text GetVisitedPlayerId() const = 0;
    virtual void ReturnHome() = 0;
};

class GuildMembership : public Neighbour<GuildMembership> {
public:
    virtual void SetGuildState(GuildMember::UserGuildState state) = 0;
    virtual bool IsJoinedGuild() const = 0;
    virtual void SetChangeMaster(bool isChanged) = 0;
    virtual void SetGuildOfficMark(bool isOn) = 0;
    virtual void SetMemberRequest(bool isThere) = 0;
    virtual void RefreshGuildInfo() = 0;
    virtual void LeaveGuildHall() = 0;  // and go home
};

// Windows that show what a notice tells. Those with a condition are called only while they are shown.
struct PushLinks {
    static inline Callback<const VtOnlinePush_Market&> updateMarket;
    static inline Callback<const Text& /*requestId*/> updateRequestBoard;
    static inline Callback<> showGuestBookRefresh;                          // while shown
    static inline Callback<const GuestBook&> spawnGuestBookAvatar;          // who wrote may come for a visit
    static inline Callback<const Text& /*playerId*/> refreshFoodEaterInfo;  // while shown
    static inline Callback<> updateVisitedFriendList;                       // while shown
};
