// What the player can do while inside a room: leave it, or swap it with the home. It shows the room's CDRoomInfo.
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
