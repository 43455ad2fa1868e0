// What the game tells the server after other players have changed what lies between them and the player.
#pragma once

#include <string>

#include "engine/scene/Routine.h"

namespace VtRequest {

// Follows a messenger friend, and marks the row in the window that adds friends.
Routine _FollowSocilFriend(std::string playerId);

// Confirm that a player has blocked this one, or does no longer.
void BlockedFriendByPush(const std::string& playerId);
void UnBlockedFriendByPush(const std::string& playerId);
// Has the server look up anew who follows whom.
void RefreshRelation();

}  // namespace VtRequest
