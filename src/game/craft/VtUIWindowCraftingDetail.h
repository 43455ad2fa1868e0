// The recipes of a crafting table.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowCraftingDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingDetail)

public:
    bool isCraftingMode = false;  // the camera is in the close-up of the table
};
