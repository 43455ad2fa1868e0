// The seasons of the two expeditions (ExpeditionRules.cpp).
#pragma once

struct Login2Res;
struct Visit;

// Adds the running seasons to the login's reply. The player's records are renewed first: a new season begins with an
// empty one, and a new day with free expeditions.
void AddSeasons(Visit& visit, Login2Res& res);
