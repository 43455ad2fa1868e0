// The HUD of a visit.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowFriendRoomTop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendRoomTop)

public:
    void UpdateList();
    // Returns to the player's own home.
    void OnTavrin();
};
