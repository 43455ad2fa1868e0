// The HUD inside a room: the room's name, a button to leave, and a button to swap the room's furnishings with the
// home's.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRoomMenu final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomMenu)

public:
    // Binds the menu to the current room.
    void SetRoominfo();

    void OnButton_RoomLeave();
    void OnButton_RoomSwap();
};
