// The player's friends: NPCs whose homes can be visited, a recommended player, and everybody whom the player follows.
#pragma once

#include "game/social/friends/FriendEdit.h"
#include "ui/window/VtUIWindow.h"

struct FriendInfo;

class VtUIWindowFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriend)

public:
    // Lists these followed players, and begins the friends' mode.
    void ShowFriendWindow(const List<FriendInfo>& followInfos);
    // Applies one of the player's own edits to the rows.
    void UpdateEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added);
    // A message to a messenger friend was sent (code 0), or has failed.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);

    // Those with more hearts left come first, here and in the list of a visit.
    static inline bool IsHeartSort = false;
};
