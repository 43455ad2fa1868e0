/*
 * Builds a timed request entry from the request, its type, the requester and the place;
 * SetNimboWaitTime runs last, when those members are already set.
 */
#include "game/quest/CDRequestItem.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDRequestItem, CDTimer)

CDRequestItem::CDRequestItem(const UserPlayerRequest& request, eRequestType type,
                             std::shared_ptr<NimboFriendInfo> requester, eRequestPlaceType placeType)
    : UserRequest(request), RequestType(type), nimboFriendInfo(std::move(requester)), RequestPlaceType(placeType) {
    IsLineAlignment = true;
    SetNimboWaitTime();
}

void CDRequestItem::SetNimboWaitTime() { NotBuilt(); }
