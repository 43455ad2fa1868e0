// One request on the board: the player's own, a friend's or an NPC's.
#pragma once

#include "game/player/CDTimer.h"
#include "generated/enums/eRequestType.h"
#include "generated/net/dbprogress.h"
#include "generated/net/requestboard.h"

class NimboFriendInfo;
struct VtFriendInfo;

// Whose board it hangs on.
enum class eRequestPlaceType : int32_t { Room = 0, Square = 1 };

class CDRequestItem final : public CDTimer {
    CLASS_TYPE(CDRequestItem)

public:
    CDRequestItem(const UserPlayerRequest& request, eRequestType type, std::shared_ptr<NimboFriendInfo> requester,
                  eRequestPlaceType placeType);
    CDRequestItem(const VtDBRequestItem& request, eRequestType type, std::shared_ptr<VtFriendInfo> requester);

    UserPlayerRequest UserRequest;
    eRequestType RequestType;
    std::shared_ptr<NimboFriendInfo> nimboFriendInfo;  // the requester; null for the player's own
    eRequestPlaceType RequestPlaceType = eRequestPlaceType::Room;
    Box<VtDBRequestItem> LocalRequest;         // instead of the first, in the developer mode
    std::shared_ptr<VtFriendInfo> friendInfo;  // and the requester there
    // Begins to count until the request can be fulfilled.
    void SetNimboWaitTime();
};
