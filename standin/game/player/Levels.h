// Functions for a player's experience and level.
#pragma once

#include "generated/net/player.h"

struct RequestContext;

// Adds experience, but not beyond the last level. Each new level gives the player gems, and the reply reports it.
void GiveExp(RequestContext& context, int64_t exp);
// Keeps the level that a player has reached, even if the tables now ask for more experience.
void KeepLevel(UserGameData& data);
// Called after each request. Adds the player's final money and experience to the reports of new levels.
void CompleteLevelUps(RequestContext& context);
