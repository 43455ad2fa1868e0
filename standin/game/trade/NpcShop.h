// The NPC shop's side of a purchase. The rule that sells goods asks here for those of that shop.
#pragma once

#include "generated/net/shop.h"

struct Visit;

// How many goods it offers at once.
inline constexpr int32_t npcShopSize = 9;

// The player's entry of these goods; refuses the request when they are not on offer. Its prevBuyTime is 0 unless they
// are sold out.
UserNpcShopItem& FindNpcOffer(Visit& visit, int32_t goodsId);
