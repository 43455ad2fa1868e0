// What has happened around the player's entries in guest books.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuestBookActivity final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookActivity)

public:
    // Loads it again.
    void init();
};
