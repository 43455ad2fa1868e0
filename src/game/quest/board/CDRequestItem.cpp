#include "game/quest/board/CDRequestItem.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDRequestItem, CDTimer)

CDRequestItem::CDRequestItem(const UserPlayerRequest& request, eRequestType type,
                             std::shared_ptr<NimboFriendInfo> requester, eRequestPlaceType placeType)
    : UserRequest(request), RequestType(type), nimboFriendInfo(std::move(requester)), RequestPlaceType(placeType) {
    IsLineAlignment = true;
    SetNimboWaitTime();
}

CDRequestItem::CDRequestItem(const VtDBRequestItem& request, eRequestType type, std::shared_ptr<VtFriendInfo> requester)
    : RequestType(type), LocalRequest(request), friendInfo(std::move(requester)) {
    IsLineAlignment = true;
}

void CDRequestItem::SetNimboWaitTime() { NotBuilt(); }
