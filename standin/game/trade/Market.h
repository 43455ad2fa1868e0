// Functions for market stalls and prices. They are defined in MarketRules.cpp.
#pragma once
#include "generated/net/market.h"

struct DBC_ItemData;
struct PlayerState;
struct RequestContext;

// Gives the player a stall if there is none.
void OpenStall(RequestContext& context);
void RenewMarketAllowance(RequestContext& context);
// The highest price at which neighbours buy one unit of the item.
int32_t FairPrice(const DBC_ItemData& item);
// The lowest price at which neighbours sell one unit of the item.
int32_t LowestAskedPrice(const DBC_ItemData& item);
// Lists the goods in a player's stall. A simulated neighbour's stall shows only some of the neighbour's goods.
List<UserMarketSale> GetStall(RequestContext& context, const PlayerState& seller);
