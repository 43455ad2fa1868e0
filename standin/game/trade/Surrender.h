// Takes items that players give to the exchange machine or to the guild. The handler of the request first calls
// RequireSurrender for each item. Then it calls TakeClothes and commits the bag. A refused request takes nothing.
#pragma once

#include "standin/game/goals/Prizes.h"

// Refuses the request if the player can't give the item away. Otherwise takes it out of `bag`. Clothes are noted in
// `clothes` instead.
void RequireSurrender(RequestContext& context, Bag& bag, ClothesChanges& clothes, int32_t itemId, int64_t clothId,
                      int32_t count);
// Takes the clothes that RequireSurrender has accepted.
void TakeClothes(RequestContext& context, const ClothesChanges& clothes);
