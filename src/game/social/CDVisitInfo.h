// The state of a visit to another player's home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDVisitInfo final : public Context, public SharedContext<CDVisitInfo> {
    CLASS_TYPE(CDVisitInfo)

public:
    // Whether an object's heart may still be taken, and a dish eaten from, in this home.
    bool IsAcquireObject(int64_t uniqueKey) const;
    bool IsCanEatFoodObject(int64_t uniqueKey) const;

    // The objects whose hearts were taken, and whose food was eaten, today.
    List<int64_t> AcquireObjectUniqueKeyList, EatFoodUniqueKeyList;

    OBSERVABLE(Text, UserID, "")        // the host
    OBSERVABLE(bool, IsGiftTag, false)  // the gift button has its tag
    OBSERVABLE(bool, IsShowHeartCount, false)
    OBSERVABLE(bool, IsFriend, false)  // the player follows the host
};
