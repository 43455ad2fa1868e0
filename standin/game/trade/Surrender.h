// What players give away for good, to the exchange machine or to the guild. A rule first checks all of it and then
// takes it, so that a refusal leaves everything as it was.
#pragma once

#include "standin/game/goals/Prizes.h"

// Accepts countable items, which leave the bag when the caller commits it, or one piece of clothing by its key.
void RequireSurrender(RequestContext& context, Bag& bag, ClothesChanges& clothes, int32_t itemId, int64_t clothId,
                      int32_t count);
// Takes the clothes that RequireSurrender has accepted.
void TakeClothes(RequestContext& context, const ClothesChanges& clothes);
