// Shows a reform with its materials, and starts it.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;

class VtUIWindowReformMake final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowReformMake)

public:
    void UpdateCraftingMakeWindow();

    std::shared_ptr<CDFieldObject> CraftingObject;  // the placed workbench, or null
};
