// Made-up players without a guild, for the crowd in the square. Also the looks of all made-up players who aren't
// neighbours.
#pragma once

#include "generated/net/player.h"
#include "standin/game/people/MadeUpGuilds.h"

const std::vector<Text>& ListPassersby();
// Describes a passer-by; none for any other player.
std::optional<MadeUpMember> FindPasserby(const Text& playerId);

// InventParts chooses eyes, hair and so on, and InventOutfit clothes. The same number always gives the same result.
void InventParts(UserProfile& profile, size_t number);
std::vector<int32_t> InventOutfit(int32_t characterId, size_t number);
