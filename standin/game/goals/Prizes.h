// Hands over rewards of every kind: what comes out of boxes, and what quests and the like promise. What doesn't fit
// into the bag or the dress room comes by mail.
#pragma once

#include "generated/net/items.h"
#include "generated/net/reward.h"
#include "standin/game/player/Bag.h"
#include "standin/game/Rules.h"

using ClothesChanges = ModifiedInfo<int64_t, UserDressroomItem>;

// Makes a reward from an item. Refuses the request if the item can't be one, so call this for all prizes before
// anything changes.
Reward ToReward(int32_t itemId, int32_t count);
// Gives a prize; the caller then commits the bag. The client adds the amounts in the returned record to its
// balances, unless the reply also has the new balances.
GivenReward GivePrize(RequestContext& context, const Reward& reward, Bag& bag, ClothesChanges& clothes);
