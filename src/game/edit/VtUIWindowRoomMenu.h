// The menu that is shown inside a room.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRoomMenu final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomMenu)

public:
    // Binds the menu to the current room.
    void SetRoominfo();
};
