// What players give away for good, to the exchange machine or to the guild. A rule first checks all of it and then
// takes it, so that a refusal leaves everything as it was.
#pragma once

#include "standin/game/goals/Prizes.h"

// Checks that the player can give the item away. Takes it from `bag`, which the caller commits later, or lists it in
// `clothes` if it is a piece of clothing.
void RequireSurrender(RequestContext& context, Bag& bag, ClothesChanges& clothes, int32_t itemId, int64_t clothId,
                      int32_t count);
// Takes the clothes that RequireSurrender has accepted.
void TakeClothes(RequestContext& context, const ClothesChanges& clothes);
