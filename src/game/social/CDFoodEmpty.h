// The empty plates at the player's home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFoodEmpty final : public Context, public SharedContext<CDFoodEmpty> {
    CLASS_TYPE(CDFoodEmpty)

public:
    OBSERVABLE(bool, IsAbleRefresh, false)  // the list can be loaded again
};
