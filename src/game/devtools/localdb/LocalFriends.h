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

// What `user` sees of other players.
std::optional<VtFriendInfo> GetFriendInfo(VtDBUser& user, const Text& friendId, bool isRecommended = false);
List<VtFriendInfo> GetFriendProfiles(VtDBUser& user, bool withRecommended);
List<VtFriendInfo> GetBlockFriendProfiles(VtDBUser& user);
// Today's recommended players: one of high rank and, on some days, one of `user`'s followers.
List<VtFriendInfo> GetRecommandFriendInfo(VtDBUser& user);
// Today's visitors.
List<VtFriendInfo> GetVisitFriendInfo(VtDBUser& user);

// These three functions leave out players who block `user` or whom `user` blocks.
List<VtFriendInfo> GetMyVisitor(VtDBUser& user);                                        // all players, despite its name
List<VtFriendInfo> GetSearchFriendProfiles(VtDBUser& user, std::string_view nickname);  // a part of the name is enough
std::optional<VtFriendInfo> GetFriendProfile(VtDBUser& user, const Text& nickname);

// Adds a visitor to the host's record, and saves the record.
bool AddVisitID(const Text& hostId, const Text& visitorId);

// The keys of the host's objects from which the player recently took hearts or food.
List<int64_t> GetAcquireHeartInfo(VtDBFriend& friends, const Text& hostId);
bool AddAcquireHeartInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);
List<int64_t> GetEatFoodInfo(VtDBFriend& friends, const Text& hostId);
VtDBFriend_eEatFoodResult AddEatFoodInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey);

// Finds new requests for `user`'s board: at most one from each player whom `user` follows.
std::vector<VtDBRequestItem> GetSearchFriendRequest(VtDBUser& user);

}  // namespace LocalDB
