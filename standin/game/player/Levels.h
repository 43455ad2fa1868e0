// Functions for a player's experience and level.
#pragma once

#include "generated/net/player.h"

struct RequestContext;

// Adds experience, but not beyond the last level. Each new level gives the player gems and is reported in the reply.
void GiveExp(RequestContext& context, int64_t exp);
// Keeps the level that a player has reached, even if the tables now ask for more experience.
void KeepLevel(UserGameData& data);
// Called at the end of each request. If the player has reached new levels, writes the player's current money and
// experience into the reply's level-up reports.
void CompleteLevelUps(RequestContext& context);
