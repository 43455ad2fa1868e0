// The guest book of the player or of the visited friend.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuestBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookMain)

public:
    void SetRefreshButton(bool isShow);
    // Loads the entries again.
    void OnRefresh();
};
