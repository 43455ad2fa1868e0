// Feeds and strokes the pet that walks with the player.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetCare final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCare)

public:
    void BeginMode();
    int32_t mFocusItemId = 0;  // the food to point at when the list is next filled
};
