// Made-up players without a guild, for the crowd in the square.
#pragma once

#include "generated/net/player.h"
#include "standin/game/people/MadeUpGuilds.h"

const std::vector<Text>& ListPassersby();
// Finds the passer-by with this id, or returns none.
std::optional<MadeUpMember> FindPasserby(const Text& playerId);

// InventParts chooses the face, the hair and the colours of a made-up player. InventOutfit chooses the clothes. Equal
// numbers give equal results.
void InventParts(UserProfile& profile, size_t number);
std::vector<int32_t> InventOutfit(int32_t characterId, size_t number);
