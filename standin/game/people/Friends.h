// Who follows and who blocks whom, and what players keep about each other. Two players who follow each other are
// friends.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/social.h"
#include "standin/game/Rules.h"

struct FollowRecord {
    List<Text> followedIds, blockedIds;
    Dict<Text, NimboSocialContents> about;     // by player id: favourite mark, hearts taken from them, their last visit
    List<UserHarvestFriendHeart> heartsToday;  // taken in all homes
    List<UserVisitHistory> visitors;           // of the day, one entry for each, the latest first
    RECORD_TYPE(FollowRecord)
};

bool Follows(const Visit& visit, const Text& playerId, const Text& otherId);
bool Blocks(const Visit& visit, const Text& playerId, const Text& otherId);
bool AreFriends(const Visit& visit, const Text& playerId, const Text& otherId);
// Whether the visiting player blocks this one, or is blocked by them.
bool IsBlocked(const Visit& visit, const Text& playerId);
// Another player who has a home to visit. One who blocks the visiting player looks like one who has left the game.
PlayerState& RequireHost(Visit& visit, const Text& playerId);

// Another player or an NPC as the visiting player's lists show them, or with the whole profile; none for an unknown id.
enum class Detail { Brief, Full };
std::optional<FriendInfo> DescribeFriend(const Visit& visit, const Text& playerId, Detail detail);
List<FriendInfo> ListFollowed(const Visit& visit);
List<FriendInfo> ListNpcFriends(const Visit& visit);
// Whom the player blocks.
List<Text> ListBlocked(const Visit& visit);
// Tells the game who blocks the player. While it was offline, it may have missed a change.
void TellBlockers(Visit& visit);

// Notes a visit to a player's home.
void AddVisitor(PlayerState& host, const Text& visitorId, Date time);
// Return the day's visitors. ListVisitors leaves out those who block the visiting player or are blocked by them.
List<UserVisitHistory> GetVisitors(const PlayerState& host, Date now);
List<UserVisitHistory> ListVisitors(const Visit& visit, const PlayerState& host);
void RenewHearts(Visit& visit);  // on a new day, so that they can be taken again
