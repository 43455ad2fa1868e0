// The empty plates at the player's home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/social/food/VtUIFoodEmptyBonusSlot.h"

// One plate, and the rewards for clearing it away.
struct CDFoodEmptySlot {
    int64_t fieldObjectUniqueKey = 0;
    std::vector<CDFoodEmptyBonusSlot> bonusSlotList;
};

class CDFoodEmpty final : public Context, public SharedContext<CDFoodEmpty> {
    CLASS_TYPE(CDFoodEmpty)

public:
    OBSERVABLE(bool, IsAbleRefresh, false)  // the list can be loaded again

    std::vector<CDFoodEmptySlot> GetFoodEmptySlotList() const;
};
