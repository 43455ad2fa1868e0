// The seasons of the two expeditions (ExpeditionRules.cpp).
#pragma once

struct Login2Res;
struct RequestContext;

// Adds the running seasons to the login's reply. First renews the player's records: a new season begins with an empty
// record, and a new day brings free expeditions again.
void AddSeasons(RequestContext& context, Login2Res& res);
