// Guilds that exist from the start, so that somebody who plays alone can join one. Their members are made up, too, and
// live in copies of the neighbours' homes.
#pragma once

#include "standin/game/Rules.h"

// Creates the made-up guilds that don't exist yet.
void OpenMadeUpGuilds(RequestContext& context);

struct MadeUpMember {
    Text nickname;
    int32_t level;
    size_t number;  // unique
};
// Finds a wanderer (see GetWanderer) or a member of a made-up guild. Returns none for all other players.
std::optional<MadeUpMember> FindMadeUpMember(const Text& playerId);
// Returns the id of a wanderer: a made-up player without a guild, who may apply to a player's guild.
Text GetWanderer(size_t number);
// The members of all made-up guilds.
std::vector<Text> ListMadeUpMembers();
// Whether a made-up master accepts a player of this level.
bool IsWelcome(const Text& masterId, int32_t level);

// Plans what made-up people do today in the player's guild. If the player leads it, somebody may apply or leave.
// Otherwise the master may hand the guild over to the player, or remove the player after a long absence.
void PlanGuildDay(RequestContext& context);
