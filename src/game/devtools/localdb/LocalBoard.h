// The request board of a local player: his own requests, those of the players whom he follows, and those of villagers.
#pragma once

#include "engine/base/Containers.h"

enum class eRequestType : int32_t;
struct RES_REQUEST_ACCEPT;
struct VtDBRequest;
struct VtDBRequestItem;
struct VtDBUser;
struct VtFriendInfo;

namespace LocalDB {

// Makes the board when there is none or its day is over, and ends what has waited long enough. Friends' requests are
// only gathered again without isUpdateOnly. True when anything has changed.
bool CheckRequestItems(VtDBUser& user, bool isUpdateOnly);

// Null when there is none.
VtDBRequestItem* FindRequest(const VtDBRequest& board, eRequestType kind, int64_t requestKey);
VtDBRequestItem* FindMyRequestItem(const VtDBRequest& board);

// The player fulfils a request: takes what it asks for, pays the reward, and lets the friend who asked have it by mail.
// The request is on the player's own board or, with a host, on the host's. False, and nothing changes, if that fails.
bool RequestAccept(VtDBUser& user, eRequestType kind, int64_t requestKey, const Text& hostId,
                   RES_REQUEST_ACCEPT& response);
// Takes a request that is done off the board, and doesn't offer it again today.
void ForgetRequest(VtDBRequest& board, eRequestType kind, int64_t requestKey);
// A friend has fulfilled one of the player's own requests.
bool MyRequestAccept(VtDBRequest& board, int64_t requestKey);

// Adds a request that the player makes, one that he could fulfil, or one of a villager. Null if there is none to add.
VtDBRequestItem* AddRequest(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t rewardValue,
                            int32_t commissionValue);
VtDBRequestItem* AddNewRequest(VtDBUser& user, eRequestType kind);

// Lets a request rest before it can be fulfilled.
void SetWaitEndTime(VtDBRequestItem& request);
// False if a friend's request is no longer open, and none could join the board as its replacement.
bool CheckFriendRequest(VtDBUser& user, const VtDBRequestItem& request, VtDBRequestItem*& replacement);

// The friends who have made the requests on the friends' list, by request.
Dict<int64_t, VtFriendInfo> GetRequestFriendInfo(VtDBUser& user);

}  // namespace LocalDB
