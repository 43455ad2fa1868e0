#include "game/social/friends/VtUtilFriend.h"

#include "core/state/VtNetworkState.h"
#include "game/social/friends/CDFriend.h"

bool VtUtil::IsBlockOrBlocker(const std::string& playerId) {
    const CDFriend* lists = CDFriend::Get().get();
    if (VtNetworkState::Kind == eVtNetworkKind::Nimbo)
        return lists->IsBlockNimboFriend(playerId) || lists->IsBlockerNimboFriend(playerId);
    return lists->IsBlockFriend(playerId) || lists->IsBlockMeFriend(playerId);
}
