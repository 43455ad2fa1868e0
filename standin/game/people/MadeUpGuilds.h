// Guilds that exist from the start, so that somebody who plays alone can join one. Their members are made up, too: each
// looks and lives like one of the neighbours, but has another name.
#pragma once

#include "standin/game/Rules.h"

// Founds the made-up guilds that are missing.
void OpenMadeUpGuilds(RequestContext& context);

struct MadeUpMember {
    Text nickname;
    int32_t level;
    size_t number;  // unique
};
// A member of a made-up guild, or a wanderer (see below). None for everybody else, the neighbours included.
std::optional<MadeUpMember> FindMadeUpMember(const Text& playerId);
// The id of a wanderer: somebody who is in no guild until a player's guild takes them. The numbers wrap around.
Text GetWanderer(size_t number);
// The members of all made-up guilds.
std::vector<Text> ListMadeUpMembers();
// Whether a made-up master accepts a player of this level.
bool IsWelcome(const Text& masterId, int32_t level);

// Plans what made-up people do today in the player's guild. If the player leads it, somebody may apply or leave.
// Otherwise the master may hand the guild over to the player, or remove a player who was away for long.
void PlanGuildDay(RequestContext& context);
