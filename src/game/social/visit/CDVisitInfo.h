// The state of a visit to another player's home, for the HUD. After a visit, the values stay until the next visit.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class NimboFriendInfo;
struct FriendInfo;
struct RES_VISIT_USER;
struct VisitToOtherHomeRes;
struct VtFriendInfo;

class CDVisitInfo final : public Context, public SharedContext<CDVisitInfo> {
    CLASS_TYPE(CDVisitInfo)

public:
    CDVisitInfo();
    ~CDVisitInfo() override;

    // Called when a visit begins.
    void SetByDB(const VisitToOtherHomeRes& res);
    void SetByDB(const RES_VISIT_USER& res);
    // Sets the host. Called again when the player becomes a follower of the host.
    void SetHost(const FriendInfo& info);
    // Called when the player has blocked somebody, or was blocked by them. Turns gifts off if that person is the host.
    void OnBlocked(const Text& playerId);

    // The host. Empty before the first visit.
    Text UserID() const;
    std::shared_ptr<NimboFriendInfo> VisitUserNimbo;
    std::shared_ptr<VtFriendInfo> VisitUser;  // the host in the developer mode; otherwise null
    OBSERVABLE(bool, IsFriend, false)         // the host is an NPC or somebody the player follows
    OBSERVABLE(bool, IsNpc, false)

    // Whether the player may still take an object's heart today, and whether the player may still eat from a dish
    // today. These functions check the limits for one home, but not the daily limits for all homes together.
    bool IsAcquireObject(int64_t uniqueKey) const;
    bool IsCanEatFoodObject(int64_t uniqueKey) const;
    int32_t GetAcquireObjectCount() const { return int32_t(AcquireObjectUniqueKeyList.size()); }
    int32_t EatFoodCount() const { return int32_t(EatFoodUniqueKeyList.size()); }
    // Records a dish that the player has eaten from. Does nothing if IsCanEatFoodObject is false.
    void AddEatFoodObject(int64_t uniqueKey);
    // The host's objects that gave the player a heart today, and the host's dishes that the player has tasted today.
    List<int64_t> AcquireObjectUniqueKeyList, EatFoodUniqueKeyList;

    // The friends before and after the host in the friend list. An id is empty if there is no such friend. The flags
    // say whether the player can get a heart or a dish in this friend's home.
    OBSERVABLE(Text, PrevUserID, "")
    OBSERVABLE(Text, NextUserID, "")
    OBSERVABLE(bool, IsPrevUserHeart, false)
    OBSERVABLE(bool, IsNextUserHeart, false)
    OBSERVABLE(bool, IsPrevEatFood, false)
    OBSERVABLE(bool, IsNextEatFood, false)

    OBSERVABLE(bool, MyHeartFull, false)  // the player has as many hearts as the wallet can hold
    OBSERVABLE(bool, IsShowHeartCount, false)
    OBSERVABLE(bool, IsGift, false)     // the host accepts gifts from the player
    OBSERVABLE(bool, IsGiftTag, false)  // the gift button is marked as new
    OBSERVABLE(bool, IsListNone, false)
    OBSERVABLE(Text, ListNoneMsg, "")
    OBSERVABLE(int32_t, TodayVisited, 0)

    // The developer mode's lists of friends and visitors.
    void SetFriendInfoList(const List<VtFriendInfo>& friends);
    List<VtFriendInfo> FriendInfoList, MyVisitorList;
};
