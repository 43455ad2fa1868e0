// The requests that load and change the lists of friends and blocked players, and that search for new friends.
#pragma once

#include "engine/scene/Routine.h"
#include "game/social/friends/FriendEdit.h"

namespace VtRequest {

// Loads the friend lists, and shows them in the friends window if it is open.
Routine _Get_Friend_List();
// Finds players by nickname, for the window that adds friends.
Routine _Friend_Search(std::string searchText);
// Loads the players whom the player blocks, for the window that lists them.
Routine _Get_BlockFriend_List();

// Changes the player's relation to another player, and shows a message about it. PlayerNickname is the other player's
// name, as it appears in the message.
Routine _Edit_Friend(std::string FriendId, eEditState EditState, std::string PlayerNickname);
// Follows a messenger friend, and marks the row in the window that adds friends.
Routine _FollowSocilFriend(std::string playerId);

// Confirm to the server that the client has received the push about being blocked or unblocked by `playerId`.
void BlockedFriendByPush(const std::string& playerId);
void UnBlockedFriendByPush(const std::string& playerId);
// Asks the server to refresh the follow relations.
void RefreshRelation();

}  // namespace VtRequest
