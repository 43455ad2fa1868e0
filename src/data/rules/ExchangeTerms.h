// What the exchange machine and the guild take, and what they give for it. The game and the server must agree.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ExchangeItemData;
struct DBC_ItemData;

namespace ExchangeTerms {

constexpr int32_t MostOfAStack = 99;  // the most units of one item at a time
constexpr size_t MostItems = 50;      // the most items that the exchange machine takes at a time

// The row of an item that the exchange machine takes; null for any other item.
Row<DBC_ExchangeItemData> FindForMachine(int32_t itemId);
// The row of an item that the guild takes, or null. The guild takes clothes only if the exchange machine has rewards
// for them.
Row<DBC_ExchangeItemData> FindForGuild(int32_t itemId);

// The rewards that the exchange machine always gives for one item: item ids and their counts.
Dict<int32_t, int32_t> GetRewards(const DBC_ExchangeItemData& row);
// How many badges the guild gives for one unit of an item.
int32_t GetBadges(const DBC_ItemData& item);
// When a player gives one unit of the item to the guild, the player's contribution and the guild's experience each rise
// by this number.
int32_t GetContribution(const DBC_ItemData& item);

}  // namespace ExchangeTerms
