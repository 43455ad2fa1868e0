// The growth potions that can be dragged onto a growing plot.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;

class VtUIWindowAmpouleBottomList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAmpouleBottomList)

public:
    // False when no potion can be offered.
    bool ShowAmpouleSelect(VtPlacementObject& placementObject);
};
