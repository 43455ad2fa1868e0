// The player's friends.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriend)

public:
    // A message to a messenger friend was sent (code 0), or has failed.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);
};
