// What the login and the change of day do for the market (MarketRules.cpp).
#pragma once

struct Visit;

// Gives the player a stall if there is none, and lets the neighbours buy what they would have bought meanwhile.
void OpenStall(Visit& visit);
void RenewMarketAllowance(Visit& visit);
