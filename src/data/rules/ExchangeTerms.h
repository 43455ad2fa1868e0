// What the exchange machine and the guild take, and what they give for it. The game and the server must agree.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ExchangeItemData;
struct DBC_ItemData;

namespace ExchangeTerms {

constexpr int32_t MostOfAStack = 99;  // the most pieces of one item at a time
constexpr size_t MostItems = 50;      // the most items at a time, in the machine

// The row of an item that the machine takes; null for any other.
Row<DBC_ExchangeItemData> FindForMachine(int32_t itemId);
// The row of an item that the guild takes, or null. The guild takes clothes only if the machine has rewards for them.
Row<DBC_ExchangeItemData> FindForGuild(int32_t itemId);

// What the machine always gives for one piece, without the rare extras: counts by item id.
Dict<int32_t, int32_t> GetRewards(const DBC_ExchangeItemData& row);
// The badges that the guild gives for one piece.
int32_t GetBadges(const DBC_ItemData& item);
// What one piece adds to the player's contribution, and to the guild's experience.
int32_t GetContribution(const DBC_ItemData& item);

}  // namespace ExchangeTerms
