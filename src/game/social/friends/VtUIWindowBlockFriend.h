// The players whom the player blocks, each of whom can be unblocked.
#pragma once

#include "ui/window/VtUIWindow.h"

struct UserBriefProfile;

class VtUIWindowBlockFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowBlockFriend)

public:
    // Lists these, and makes them the blocked players of CDFriend.
    void SetBlockFriendList(List<UserBriefProfile> profiles);
    // Removes the row of somebody who is no longer blocked.
    void UpdateBlockFriendList(const Text& playerId);
};
