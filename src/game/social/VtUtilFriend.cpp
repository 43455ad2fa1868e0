/*
 * Checks blocks in both directions, in the lists that belong to the current network kind; without
 * lists, nobody counts as blocked.
 */
#include "game/social/VtUtilFriend.h"

#include "core/VtNetworkState.h"

bool VtUtil::IsBlockOrBlocker(const std::string& playerId) {
    const BlockLists* lists = BlockLists::Get();
    if (!lists) return false;
    if (VtNetworkState::Kind == eVtNetworkKind::Nimbo)
        return lists->IsBlockNimboFriend(playerId) || lists->IsBlockerNimboFriend(playerId);
    return lists->IsBlockFriend(playerId) || lists->IsBlockMeFriend(playerId);
}
