// The state of a visit to another player's home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDVisitInfo final : public Context, public SharedContext<CDVisitInfo> {
    CLASS_TYPE(CDVisitInfo)

public:
    // The objects whose hearts were taken, and whose food was eaten, today.
    List<int64_t> AcquireObjectUniqueKeyList, EatFoodUniqueKeyList;

    OBSERVABLE(bool, IsShowHeartCount, false)
    OBSERVABLE(bool, IsFriend, false)  // the player follows the host
};
