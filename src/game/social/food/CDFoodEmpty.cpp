#include "game/social/food/CDFoodEmpty.h"

#include "game/NotBuilt.h"
DESCRIBE(CDFoodEmpty, Context, OBSERVED(IsAbleRefresh))

std::vector<CDFoodEmptySlot> CDFoodEmpty::GetFoodEmptySlotList() const {
    return NotBuilt(std::vector<CDFoodEmptySlot>());
}
