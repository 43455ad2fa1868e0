// Lets the player choose the food that lures a wild pet.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetReady)

public:
    void ShowPetReady();
};
