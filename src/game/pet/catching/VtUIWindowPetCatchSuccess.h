// Shows a pet that the player has caught.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPetCatchSuccess final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCatchSuccess)

public:
    void ShowPetCatch();
};
