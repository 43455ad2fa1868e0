// What every sale of an item has to check: its price, its conditions and how many the player may hold.
#pragma once

#include "engine/base/Containers.h"

struct DBC_ItemData;
struct PlayerState;

// The discounts in percent, by item. They come from the item table.
Dict<int32_t, int32_t> GetDiscounts();

// Whether the player's limits allow taking this many more out of the mailbox.
bool MayTake(const PlayerState& player, const DBC_ItemData& item, int64_t count);

// The functions below refuse the request when the check fails.

// The price of `count` pieces after the discount. Refuses the request if `sentTotal` differs from it.
int32_t RequireTotal(const DBC_ItemData& item, int32_t count, int64_t sentTotal);
// Requires that the player may own `count` more of the item. RequireBuyable also checks that the item is unlocked.
void RequireBuyable(const PlayerState& player, const DBC_ItemData& item, int64_t count);
void RequireWithinLimit(const PlayerState& player, const DBC_ItemData& item, int64_t count);
