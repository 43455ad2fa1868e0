// Takes items that players give to the exchange machine or to the guild. The handler of the request first calls
// RequireSurrender for each item. Then it calls TakeClothes and commits the bag. A refused request takes nothing.
#pragma once

#include "standin/game/goals/Prizes.h"

// Takes an ordinary item out of `bag`. A piece of clothing is only noted in `clothes`, for TakeClothes. Refuses the
// request if the player can't give the item away.
void RequireSurrender(RequestContext& context, Bag& bag, ClothesChanges& clothes, int32_t itemId, int64_t clothId,
                      int32_t count);
// Takes the clothes that RequireSurrender has accepted.
void TakeClothes(RequestContext& context, const ClothesChanges& clothes);
