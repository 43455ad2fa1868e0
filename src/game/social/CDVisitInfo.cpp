/*
 * Decides whether a visitor may still take an object's heart or eat its food, through one shared
 * check.
 */
#include "game/social/CDVisitInfo.h"

#include "core/settings/VtServerConstants.h"

DESCRIBE(CDVisitInfo, Context, OBSERVED(UserID), OBSERVED(IsGiftTag), OBSERVED(IsShowHeartCount))

static bool HasRoomFor(const List<int64_t>& taken, int64_t key, int32_t limit) {
    // With a limit of 3 and taken {7, 9}, key 5 passes and key 7 does not.
    return std::ssize(taken) < limit && std::ranges::find(taken, key) == taken.end();
}

bool CDVisitInfo::IsAcquireObject(int64_t uniqueKey) const {
    return HasRoomFor(AcquireObjectUniqueKeyList, uniqueKey,
                      VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND());
}

bool CDVisitInfo::IsCanEatFoodObject(int64_t uniqueKey) const {
    return HasRoomFor(EatFoodUniqueKeyList, uniqueKey, VtServerConstants::Get().DAILY_FOOD_BALLOON_MAX_PER_FRIEND());
}
