// Shows a recipe with its materials, and starts the crafting.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;

class VtUIWindowCraftingMake final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingMake)

public:
    void UpdateCraftingMakeWindow();

    std::shared_ptr<CDFieldObject> CraftingObject;  // the placed workbench, or null
};
