// Requests sent after another player has changed their relation to the player.
#pragma once

#include <string>

#include "engine/scene/Routine.h"

namespace VtRequest {

// Follows a messenger friend, and marks the row in the window that adds friends.
Routine _FollowSocilFriend(std::string playerId);

// Confirm that another player has blocked or unblocked this one.
void BlockedFriendByPush(const std::string& playerId);
void UnBlockedFriendByPush(const std::string& playerId);
// Asks the server to refresh the follow relations.
void RefreshRelation();

}  // namespace VtRequest
