// Shows what would change if the player swapped a room with the home, and starts the swap. The values come from
// CDRoomSwap.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDRoomInfo;

class VtUIWindowRoomSwap final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomSwap)

public:
    // Opens the window, or tells the player why the swap is impossible.
    void ShowRoomSwap(std::shared_ptr<CDRoomInfo> roominfo);
    void OnShowBefore() override;

    // If the swap would move the playing music box out of the home, asks the player first.
    void OnClick_RoomSwap();

private:
    void StartSwap();
};
