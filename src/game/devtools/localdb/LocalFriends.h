// The players whom a local player follows or blocks, and the player's visitors. The lists leave out players who are no
// longer in the database.
#pragma once

#include "generated/enums/REQ_PROFILE_EDIT_FRIEND_eEditState.h"
#include "generated/net/dbplayer.h"

struct RES_PROFILE_EDIT_FRIEND;
struct VtDBRequestItem;

namespace LocalDB {

// Changes whether `user` follows or blocks another player, or has them as a favourite. `edit` can have several flags.
// Saves the other player, but the caller must save `user`. On failure, returns false and changes nothing.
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

// These three skip players who block `user` or whom `user` blocks. GetMyVisitor lists all others, not only visitors.
List<VtFriendInfo> GetMyVisitor(VtDBUser& user);
List<VtFriendInfo> GetSearchFriendProfiles(VtDBUser& user, std::string_view nickname);  // a part of the name is enough
std::optional<VtFriendInfo> GetFriendProfile(VtDBUser& user, const Text& nickname);

// Adds a visitor to the host's record, and saves it.
bool AddVisitID(const Text& hostId, const Text& visitorId);

// The keys of the host's objects from which the player has taken a heart or food in the last few minutes.
List<int64_t> GetAcquireHeartInfo(VtDBFriend& friends, const Text& hostId);
bool AddAcquireHeartInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);
List<int64_t> GetEatFoodInfo(VtDBFriend& friends, const Text& hostId);
VtDBFriend_eEatFoodResult AddEatFoodInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);

// The first own request of each player whom `user` follows, if it is neither fulfilled nor on `user`'s board yet.
std::vector<VtDBRequestItem> GetSearchFriendRequest(VtDBUser& user);

}  // namespace LocalDB
