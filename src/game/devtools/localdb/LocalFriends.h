// The relations between local players. A rule that concerns two players changes both or none. The lists leave out
// players who are no longer in the database.
#pragma once

#include "generated/enums/REQ_PROFILE_EDIT_FRIEND_eEditState.h"
#include "generated/net/dbplayer.h"

struct RES_PROFILE_EDIT_FRIEND;
struct VtDBRequestItem;

namespace LocalDB {

// Follows or blocks another player, makes them a favourite, or undoes any of these; `edit` can combine several. Saves
// the other player; the caller saves `user`. False, and nothing changes, if any part fails.
bool EditFriend(VtDBUser& user, const Text& friendId, REQ_PROFILE_EDIT_FRIEND_eEditState edit,
                RES_PROFILE_EDIT_FRIEND& response);

// What `user` sees of another player; nullopt for an unknown player.
std::optional<VtFriendInfo> GetFriendInfo(VtDBUser& user, const Text& friendId, bool isRecommended = false);
List<VtFriendInfo> GetFriendProfiles(VtDBUser& user, bool withRecommended);
List<VtFriendInfo> GetBlockFriendProfiles(VtDBUser& user);
// Recommends at most two players, drawn once a day: one of high rank and, only on some days, one of the followers.
List<VtFriendInfo> GetRecommandFriendInfo(VtDBUser& user);
// Today's visitors.
List<VtFriendInfo> GetVisitFriendInfo(VtDBUser& user);

// These leave out players whom `user` blocks or who block `user`. GetMyVisitor lists all other players.
List<VtFriendInfo> GetMyVisitor(VtDBUser& user);
List<VtFriendInfo> GetSearchFriendProfiles(VtDBUser& user, std::string_view nickname);  // a part of the name is enough
std::optional<VtFriendInfo> GetFriendProfile(VtDBUser& user, const Text& nickname);

// Adds a visitor to the host's record, and saves it.
bool AddVisitID(const Text& hostId, const Text& visitorId);

// What the player has taken from another player's home in the last few minutes.
List<int64_t> GetAcquireHeartInfo(VtDBFriend& friends, const Text& hostId);
bool AddAcquireHeartInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);
List<int64_t> GetEatFoodInfo(VtDBFriend& friends, const Text& hostId);
VtDBFriend_eEatFoodResult AddEatFoodInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);

// The first request of each followed player. Leaves out requests that are fulfilled or already on this player's board.
std::vector<VtDBRequestItem> GetSearchFriendRequest(VtDBUser& user);

}  // namespace LocalDB
