// The seasons of the two expeditions (ExpeditionRules.cpp).
#pragma once

struct Login2Res;
struct RequestContext;

// Adds the running seasons to the login's reply. In a new season, the player gets an empty record. On a new day, the
// player gets free expeditions again.
void AddSeasons(RequestContext& context, Login2Res& res);
