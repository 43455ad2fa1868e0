// The request board of a local player. It holds requests of the player, of followed players and of villagers.
#pragma once

#include "engine/base/Containers.h"

enum class eRequestType : int32_t;
struct RES_REQUEST_ACCEPT;
struct VtDBRequest;
struct VtDBRequestItem;
struct VtDBUser;
struct VtFriendInfo;

namespace LocalDB {

// Makes today's board, or updates it if it exists. If isUpdateOnly is false, the update also adds friends' requests.
// Returns whether the board has changed. New requests from friends don't count as a change.
bool CheckRequestItems(VtDBUser& user, bool isUpdateOnly);

// These return null if there is no such request.
VtDBRequestItem* FindRequest(const VtDBRequest& board, eRequestType kind, int64_t requestKey);
VtDBRequestItem* FindMyRequestItem(const VtDBRequest& board);

// Fulfils a request: takes the items from the player's bag, mails them to the friend who asked, and pays the reward.
// `hostId` is the owner of the request board, or empty for the player's own board. If the request can't be fulfilled,
// returns false and changes nothing.
bool RequestAccept(VtDBUser& user, eRequestType kind, int64_t requestKey, const Text& hostId,
                   RES_REQUEST_ACCEPT& response);
// Removes a request from the board. The request won't come back today.
void ForgetRequest(VtDBRequest& board, eRequestType kind, int64_t requestKey);
// Removes one of the player's own requests, which a friend has fulfilled.
bool MyRequestAccept(VtDBRequest& board, int64_t requestKey);

// Adds a request that the player makes. Null if the player has no board.
VtDBRequestItem* AddRequest(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t rewardValue,
                            int32_t commissionValue);
// Adds a request of a friend or a villager. Null if nobody has a new request.
VtDBRequestItem* AddNewRequest(VtDBUser& user, eRequestType kind);

// Sets the time at which a request's wait on the board ends. The caller must also set the request's state to Wait.
void SetWaitEndTime(VtDBRequestItem& request);
// Checks whether a friend's request is still open. If it is, returns true and sets `replacement` to null. Otherwise,
// adds a new request from a friend to the board, and sets `replacement` to it. Returns false if no friend has a new
// request. The caller must remove the closed request.
bool CheckFriendRequest(VtDBUser& user, const VtDBRequestItem& request, VtDBRequestItem*& replacement);

// The friends whose requests are on the board, by the request's key.
Dict<int64_t, VtFriendInfo> GetRequestFriendInfo(VtDBUser& user);

}  // namespace LocalDB
