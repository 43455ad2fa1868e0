// Experience and levels, for every rule that rewards the player.
#pragma once

#include "generated/net/player.h"

struct RequestContext;

// Adds experience, up to that of the last level. Each level reached brings its gems and is reported with the reply.
void GiveExp(RequestContext& context, int64_t exp);
// Keeps the level that a player has reached, even if the tables now ask for more experience.
void KeepLevel(UserGameData& data);
// Called after the rule for a request has run. Writes the player's final money and experience into the reports of new
// levels, since the client reads them there.
void CompleteLevelUps(RequestContext& context);
