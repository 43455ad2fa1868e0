// Functions for market stalls and prices. They are defined in MarketRules.cpp.
#pragma once
#include "generated/net/market.h"

struct DBC_ItemData;
struct PlayerState;
struct RequestContext;

// Gives the player a stall if there is none.
void OpenStall(RequestContext& context);
void RenewMarketAllowance(RequestContext& context);
// The most that neighbours pay for one piece, and the least that they ask for one.
int32_t FairPrice(const DBC_ItemData& item);
int32_t LowestAskedPrice(const DBC_ItemData& item);
// What a player's stall offers to the requesting player. A simulated neighbour shows only some of their sales.
List<UserMarketSale> GetStall(RequestContext& context, const PlayerState& seller);
