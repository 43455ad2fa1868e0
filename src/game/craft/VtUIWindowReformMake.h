// Shows a reform with its materials, and starts it.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowReformMake final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowReformMake)

public:
    void UpdateCraftingMakeWindow();
};
