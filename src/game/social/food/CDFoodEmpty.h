// The empty plates at the player's home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/social/food/VtUIFoodEmptyBonusSlot.h"

class CDFieldObject;

// One plate, and the rewards for clearing it away.
struct CDFoodEmptySlot {
    explicit CDFoodEmptySlot(std::shared_ptr<CDFieldObject> plate);

    std::shared_ptr<CDFieldObject> cdFieldObject;
    int64_t fieldObjectUniqueKey = 0;
    std::vector<CDFoodEmptyBonusSlot> bonusSlotList;
};

class CDFoodEmpty final : public Context, public SharedContext<CDFoodEmpty> {
    CLASS_TYPE(CDFoodEmpty)

public:
    OBSERVABLE(int32_t, PriceValue, 0)      // the price of clearing all plates, in hearts
    OBSERVABLE(bool, IsPlura, false)        // several plates can be cleared now
    OBSERVABLE(bool, IsAbleRefresh, false)  // more plates have been emptied since the list was made

    std::vector<CDFoodEmptySlot> GetFoodEmptySlotList() const;
};
