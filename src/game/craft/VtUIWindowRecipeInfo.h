// Tells about a recipe that is an item, and lets the player learn or sell it.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;

class VtUIWindowRecipeInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRecipeInfo)

public:
    void ShowRecipeInfo(std::shared_ptr<CDInventoryStackItem> StackItem);
};
