// Which players follow, block and visit each other. Two players who follow each other are friends.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/social.h"
#include "standin/game/Rules.h"

struct FollowRecord {
    List<Text> followedIds, blockedIds;
    Dict<Text, NimboSocialContents> about;     // notes on other players, by player id
    List<UserHarvestFriendHeart> heartsToday;  // the hearts that this player took in other homes
    List<UserVisitHistory> visitors;           // each of today's visitors once, the latest first
    RECORD_TYPE(FollowRecord)
};

bool Follows(const RequestContext& context, const Text& playerId, const Text& otherId);
bool Blocks(const RequestContext& context, const Text& playerId, const Text& otherId);
bool AreFriends(const RequestContext& context, const Text& playerId, const Text& otherId);
// Whether the requesting player blocks the other player, or is blocked by them.
bool IsBlocked(const RequestContext& context, const Text& playerId);
// Returns the player whose home the requesting player visits. Refuses the request if either player blocks the other.
PlayerState& RequireHost(RequestContext& context, const Text& playerId);

// DescribeFriend describes another player or an NPC for the requesting player. Detail::Full adds the whole profile. For
// an unknown id, the function returns none.
enum class Detail { Brief, Full };
std::optional<FriendInfo> DescribeFriend(const RequestContext& context, const Text& playerId, Detail detail);
List<FriendInfo> ListFollowed(const RequestContext& context);
List<FriendInfo> ListNpcFriends(const RequestContext& context);
// The ids of the players whom the requesting player blocks.
List<Text> ListBlocked(const RequestContext& context);
// Tells the requesting player's game which players block this player. The game may have missed a change while it was
// offline.
void TellBlockers(RequestContext& context);

// Notes a visit to a player's home.
void AddVisitor(PlayerState& host, const Text& visitorId, Date time);
// Return the day's visitors. ListVisitors leaves out those for whom IsBlocked is true.
List<UserVisitHistory> GetVisitors(const PlayerState& host, Date now);
List<UserVisitHistory> ListVisitors(const RequestContext& context, const PlayerState& host);
void RenewHearts(RequestContext& context);  // on a new day, lets the player take hearts again
