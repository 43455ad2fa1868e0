// Guilds that are there from the start, so that one person alone has some to find and to join. Their members are made
// up, too: each looks and lives like one of the neighbours, under a name of their own.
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

// What the made-up people around the player do on this day: somebody applies to the player's guild, or leaves it. In a
// made-up guild it depends on the master: one hands the guild over to the player after some days, another removes a
// player who no longer comes.
void PlanGuildDay(RequestContext& context);
