// Made-up players, so that one person alone has somebody to trade with. They have a profile and no file.
#pragma once

#include "standin/game/Rules.h"

const std::vector<UserProfile>& GetNeighbours();
// The profile of a player or a neighbour; none for an unknown id.
std::optional<UserProfile> FindProfile(const Visit& visit, const std::string& playerId);
