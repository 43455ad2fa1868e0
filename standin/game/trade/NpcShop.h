// The goods that the NPC shop offers to a player.
#pragma once

#include "generated/net/shop.h"

struct RequestContext;

// How many goods the shop offers at once.
inline constexpr int32_t npcShopSize = 9;

// Returns the player's entry for these goods. Refuses the request if the shop doesn't offer them.
// While the goods are sold out, the entry's prevBuyTime says when the player bought them. Otherwise, it is 0.
UserNpcShopItem& FindNpcOffer(RequestContext& context, int32_t goodsId);
