// What the NPC shop offers, for the rule that sells all kinds of goods.
#pragma once

#include "generated/net/shop.h"

struct RequestContext;

// How many goods it offers at once.
inline constexpr int32_t npcShopSize = 9;

// The player's entry of these goods; refuses the request when they are not on offer. Its prevBuyTime is 0 unless they
// are sold out.
UserNpcShopItem& FindNpcOffer(RequestContext& context, int32_t goodsId);
