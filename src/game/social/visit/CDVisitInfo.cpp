/*
 * Keeps the host, the host's flags and the objects already used today, for the HUD and for the
 * heart and food requests. A Nimbo reply sets the host first, because the hearts are then filtered
 * by the host's id. The two key lists decide whether another heart or dish can be had, and they
 * grow as the player takes more during the visit.
 */
#include "game/social/visit/CDVisitInfo.h"

#include "core/settings/VtServerConstants.h"
#include "engine/device/Device.h"
#include "game/player/Me.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "generated/net/social.h"

DESCRIBE(CDVisitInfo, Context, OBSERVED(IsFriend), OBSERVED(IsNpc), OBSERVED(PrevUserID), OBSERVED(NextUserID),
         OBSERVED(IsPrevUserHeart), OBSERVED(IsNextUserHeart), OBSERVED(IsPrevEatFood), OBSERVED(IsNextEatFood),
         OBSERVED(MyHeartFull), OBSERVED(IsShowHeartCount), OBSERVED(IsGift), OBSERVED(IsGiftTag), OBSERVED(IsListNone),
         OBSERVED(ListNoneMsg), OBSERVED(TodayVisited))

static bool AcceptsGifts(const NimboFriendInfo& host) {
    if (host.npc || !host.IsFriend() || !host.briefProfile) return false;
    if (Device::Get().platform == DevicePlatform::IPhone) return false;  // iPhone players can't send gifts
    // PRESENT_FRIENDS_ALLOW needs the further check below. Of the other values, PRESENT_ALL_ALLOW
    // alone permits gifts.
    const int32_t allowed = host.briefProfile->presentAllowType;
    if (allowed != UserBriefProfile::PRESENT_FRIENDS_ALLOW) return allowed == UserBriefProfile::PRESENT_ALL_ALLOW;
    // Following the host is not enough here: both sides must follow each other. This is read from
    // the player's own friend list, and a host who is missing there gets no gifts.
    const CDFriend::Friend known = CDFriend::Get()->GetNimboFriendInfo(host.playerId());
    return known && known->IsBothFollow();
}

// With a limit of 5, a list of 4 keys has room for a new key but not for one it already contains;
// a list of 5 has room for none.
static bool HasRoomFor(const List<int64_t>& taken, int64_t key, int32_t limit) {
    return std::ssize(taken) < limit && !taken.Contains(key);
}

CDVisitInfo::CDVisitInfo() = default;
CDVisitInfo::~CDVisitInfo() = default;

void CDVisitInfo::SetByDB(const VisitToOtherHomeRes& res) {
    SetTodayVisited(res.todayVisitCount);
    if (res.info) SetHost(*res.info);
    AcquireObjectUniqueKeyList = List<int64_t>::Empty();
    // Hearts from other homes are skipped, because the size of this list is compared with the
    // limit for one home. UserID() must already be the new host's.
    for (const UserHarvestFriendHeart& heart : res.harvestedFriendHeart)
        if (heart.friendId == UserID()) AcquireObjectUniqueKeyList.push_back(heart.friendFieldObjectId);
    EatFoodUniqueKeyList = List<int64_t>::Empty();
    // The table also names other eaters, whose meals don't count against the player.
    for (const UserFoodTable& meal : res.foodTable)
        if (IsMe(meal.eaterId)) EatFoodUniqueKeyList.push_back(meal.userFieldObjectId);
}

void CDVisitInfo::SetByDB(const RES_VISIT_USER& res) {
    AcquireObjectUniqueKeyList = res.AcquireObjectUniqueKeyList;
    EatFoodUniqueKeyList = res.EatFoodUniqueKeyList;
    SetFriendInfoList(res.FriendInfos);
    MyVisitorList = res.MyVisitorInfos;
    // The lists above are replaced even if the reply names no host. The host and the flags then
    // keep their values.
    if (!res.VisitFriendInfo) return;
    VisitUser = std::make_shared<VtFriendInfo>(*res.VisitFriendInfo);
    SetIsFriend(res.VisitFriendInfo->IsFriend);
    SetTodayVisited(res.VisitFriendInfo->TodayVisited);
}

void CDVisitInfo::SetHost(const FriendInfo& info) {
    VisitUserNimbo = std::make_shared<NimboFriendInfo>(info);
    SetIsNpc(VisitUserNimbo->npc);
    // An NPC counts as a friend without being followed. SetIsNpc must run first, because IsNpc()
    // is read here.
    SetIsFriend(IsNpc() || VisitUserNimbo->IsFriend());
    SetIsGift(AcceptsGifts(*VisitUserNimbo));
}

void CDVisitInfo::OnBlocked(const Text& playerId) {
    if (UserID() == playerId) SetIsGift(false);
}

// The developer mode's host takes precedence if both are set.
Text CDVisitInfo::UserID() const {
    if (VisitUser) return VisitUser->UserId;
    return VisitUserNimbo ? VisitUserNimbo->playerId() : "";
}

bool CDVisitInfo::IsAcquireObject(int64_t uniqueKey) const {
    return HasRoomFor(AcquireObjectUniqueKeyList, uniqueKey,
                      VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND());
}

bool CDVisitInfo::IsCanEatFoodObject(int64_t uniqueKey) const {
    return HasRoomFor(EatFoodUniqueKeyList, uniqueKey, VtServerConstants::Get().DAILY_FOOD_BALLOON_MAX_PER_FRIEND());
}

void CDVisitInfo::AddEatFoodObject(int64_t uniqueKey) {
    if (IsCanEatFoodObject(uniqueKey)) EatFoodUniqueKeyList.push_back(uniqueKey);
}

// Replaces the list with those entries whose IsFriend flag is set.
void CDVisitInfo::SetFriendInfoList(const List<VtFriendInfo>& friends) {
    FriendInfoList.clear();
    std::ranges::copy_if(friends, std::back_inserter(FriendInfoList), &VtFriendInfo::IsFriend);
}
