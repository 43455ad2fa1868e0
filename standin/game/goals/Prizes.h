// Gives players rewards of all kinds, for example from boxes and quests. Items that don't fit into the bag or the dress
// room come by mail.
#pragma once

#include "generated/net/items.h"
#include "generated/net/reward.h"
#include "standin/game/player/Bag.h"
#include "standin/game/Rules.h"

using ClothesChanges = ModifiedInfo<int64_t, UserDressroomItem>;

// Makes a reward from an item. Refuses the request if players can't get this item as a reward. So call this before
// anything changes.
Reward ToReward(int32_t itemId, int32_t count);
// Gives a prize. Call bag.Commit() afterwards.
// The returned record is for the reply's list of givenRewards, if the reply has one.
GivenReward GivePrize(RequestContext& context, const Reward& reward, Bag& bag, ClothesChanges& clothes);
