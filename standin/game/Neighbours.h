// Made-up players and villagers with homes of their own, so that one person alone has somebody to trade with and to
// visit. Their profiles are always there. Their homes are made when somebody first asks for them, and anew each day.
#pragma once

#include "standin/game/Rules.h"

// The neighbours' ids, not the villagers'.
const std::vector<Text>& GetNeighbours();
const std::vector<Text>& ListNpcPlayerIds();
bool IsNeighbour(const Text& playerId);
bool IsNpcPlayer(const Text& playerId);
// Whether a neighbour follows somebody who has done nothing for it.
bool FollowsByNature(const Text& neighbourId, const Text& otherId);

// Everybody who has a home, the villagers left out.
std::vector<Text> ListPlayerIds(const Visit& visit);
// The profile of a player, a neighbour or a villager; none for an unknown id.
std::optional<UserProfile> FindProfile(const Visit& visit, const Text& playerId);
// The same with the home. Refuses the request for an id that has none, as for a player who has left the game.
PlayerState& RequirePlayer(Visit& visit, const Text& playerId);
