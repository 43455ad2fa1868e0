// Made-up players without a guild, for the crowd in the square.
#pragma once

#include "generated/net/player.h"
#include "standin/game/people/MadeUpGuilds.h"

const std::vector<Text>& ListPassersby();
// Finds the passer-by with this id, or returns none.
std::optional<MadeUpMember> FindPasserby(const Text& playerId);

// The looks of a made-up player: eyes, hair and so on, and clothes. The same number always gives the same result.
void InventParts(UserProfile& profile, size_t number);
std::vector<int32_t> InventOutfit(int32_t characterId, size_t number);
