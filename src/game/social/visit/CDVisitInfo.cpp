#include "game/social/visit/CDVisitInfo.h"

#include "core/settings/VtServerConstants.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/net/dbplayer.h"

DESCRIBE(CDVisitInfo, Context, OBSERVED(IsFriend), OBSERVED(IsNpc), OBSERVED(PrevUserID), OBSERVED(NextUserID),
         OBSERVED(IsPrevUserHeart), OBSERVED(IsNextUserHeart), OBSERVED(IsPrevEatFood), OBSERVED(IsNextEatFood),
         OBSERVED(MyHeartFull), OBSERVED(IsShowHeartCount), OBSERVED(IsGift), OBSERVED(IsGiftTag), OBSERVED(IsListNone),
         OBSERVED(ListNoneMsg), OBSERVED(TodayVisited))

static bool HasRoomFor(const List<int64_t>& taken, int64_t key, int32_t limit) {
    return std::ssize(taken) < limit && !taken.Contains(key);
}

CDVisitInfo::CDVisitInfo() = default;
CDVisitInfo::~CDVisitInfo() = default;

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

void CDVisitInfo::SetFriendInfoList(const List<VtFriendInfo>& friends) {
    FriendInfoList.clear();
    std::ranges::copy_if(friends, std::back_inserter(FriendInfoList), &VtFriendInfo::IsFriend);
}
