// The seasons of the two expeditions (ExpeditionRules.cpp).
#pragma once

struct Login2Res;
struct RequestContext;

// Adds the running seasons to the login's reply. The player's records are renewed first: a new season begins with an
// empty one, and a new day with free expeditions.
void AddSeasons(RequestContext& context, Login2Res& res);
