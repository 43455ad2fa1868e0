// Hands over what comes out of boxes. What doesn't fit into the bag or the dress room comes by mail.
#pragma once

#include "standin/game/Bag.h"
#include "standin/game/Rules.h"

using ClothesChanges = ModifiedInfo<int64_t, UserDressroomItem>;

// Refuses what the game could not show as a prize. Call it for all prizes before anything changes.
Reward ToReward(int32_t itemId, int32_t count);
// The caller commits the bag.
GivenReward GivePrize(Visit& visit, const Reward& reward, Bag& bag, ClothesChanges& clothes);
