// The strip of buttons under the field. Shows CDMainMenu.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowMainMenu final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMainMenu)

public:
    void ShowTempPetEventTooltip();
};
