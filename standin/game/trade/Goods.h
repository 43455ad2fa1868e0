// The checks for the sale of items: the price, the conditions, and how many of an item the player may own.
#pragma once

#include "engine/base/Containers.h"

struct DBC_ItemData;
struct PlayerState;

// The discounts in percent, by item. They come from the item table.
Dict<int32_t, int32_t> GetDiscounts();

// Whether the player can take `count` of the item out of the mailbox without exceeding the item's limit.
bool MayTake(const PlayerState& player, const DBC_ItemData& item, int64_t count);

// The functions below refuse the request when their check fails.

// The price of `count` units after the discount. Refuses the request if `sentTotal` differs from it.
int32_t RequireTotal(const DBC_ItemData& item, int32_t count, int64_t sentTotal);
// Requires that the player may own `count` more of the item. RequireBuyable also checks that the item is unlocked.
void RequireBuyable(const PlayerState& player, const DBC_ItemData& item, int64_t count);
void RequireWithinLimit(const PlayerState& player, const DBC_ItemData& item, int64_t count);
