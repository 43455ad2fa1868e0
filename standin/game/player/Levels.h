// Experience and levels, for every rule that rewards the player.
#pragma once

#include "generated/net/player.h"

struct RequestContext;

// Adds experience, up to that of the last level. Each level reached brings its gems and is reported with the reply.
void GiveExp(RequestContext& context, int64_t exp);
// Keeps the level that a player has reached, even if the tables now ask for more experience.
void KeepLevel(UserGameData& data);
// Called once the rule for a request has run. Puts the final wallet and experience into the reports of new levels, from
// which the client takes them.
void CompleteLevelUps(RequestContext& context);
