// Requests around the player's relations to others: the lists of friends and of blocked players, the search, and every
// change to them.
#pragma once

#include "engine/scene/Routine.h"
#include "game/social/friends/FriendEdit.h"

namespace VtRequest {

// Loads whom the player follows, the NPCs that can be visited and a recommended player, and shows the friends window.
Routine _Get_Friend_List();
// Searches players by nickname, for the window that adds friends.
Routine _Friend_Search(std::string searchText);
// Loads the players whom the player blocks, for the window that lists them.
Routine _Get_BlockFriend_List();

// Changes the player's relation to somebody, and confirms it with a message. PlayerNickname may be empty, but then the
// message only appears if the client knows the name.
Routine _Edit_Friend(std::string FriendId, eEditState EditState, std::string PlayerNickname);
// Follows a messenger friend, and marks the row in the window that adds friends.
Routine _FollowSocilFriend(std::string playerId);

// Confirm the push which says that somebody has blocked or unblocked the player.
void BlockedFriendByPush(const std::string& playerId);
void UnBlockedFriendByPush(const std::string& playerId);
// Asks the server to refresh the follow relations.
void RefreshRelation();

}  // namespace VtRequest
