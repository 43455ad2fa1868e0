// Neighbours are made-up players. Somebody who plays alone can visit them and trade with them. Some villagers can be
// visited, too. RequirePlayer renews the homes of neighbours and villagers each day.
#pragma once

#include "generated/net/player.h"
#include "standin/game/Rules.h"

// The neighbours' ids, without the villagers.
const std::vector<Text>& GetNeighbours();
const std::vector<Text>& ListNpcPlayerIds();
bool IsNeighbour(const Text& playerId);
// Finds a neighbour's id by the nickname; none if there is no such neighbour.
Text FindNeighbourId(std::string_view nickname);
bool IsNpcPlayer(const Text& playerId);
// The villager's id in NpcData; 0 for everybody else.
int32_t NpcIdOf(const Text& playerId);
// Whether a player is a neighbour, a villager, a member of a made-up guild, a wanderer, or a passer-by in the square.
bool IsMadeUp(const Text& playerId);
// Whether the words are in the language in which the game is played.
bool IsInOurLanguage(std::string_view words);
// The neighbours who play every day.
std::vector<Text> ListBusyNeighbours();
// Whether a neighbour follows somebody without being asked. Neighbours follow each other, and some follow everybody.
bool FollowsByNature(const Text& neighbourId, const Text& otherId);

// The neighbours, and all real players with an account.
std::vector<Text> ListPlayerIds(const RequestContext& context);
// The profile of a player, a neighbour or a villager; none for an unknown id.
std::optional<UserProfile> FindProfile(const RequestContext& context, const Text& playerId);
// The brief profiles of those ids that are known.
List<UserBriefProfile> ListBriefProfiles(const RequestContext& context, const List<Text>& playerIds);
// Like FindProfile, but only for made-up players.
std::optional<UserProfile> FindMadeUpProfile(const Text& playerId, Date now);
// Returns an outfit of a made-up player. Outfit 0 is the one that the player wears at home.
GameFeed_Avatar DescribeOutfit(const UserProfile& profile, size_t outfit);
// Returns another player, with profile and home. Refuses an unknown id as if that player had deleted their account.
PlayerState& RequirePlayer(RequestContext& context, const Text& playerId);

// Records which neighbours have visited the requesting player's home today.
void ReceiveNeighbours(RequestContext& context);
