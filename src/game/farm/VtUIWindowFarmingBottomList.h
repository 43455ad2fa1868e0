// The seeds that can be dragged onto a plot.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;

class VtUIWindowFarmingBottomList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFarmingBottomList)

public:
    // Opens for a tapped plot; for one with slots, with its orders.
    void ShowFarmSelectList(VtPlacementObject& placementObject);
};
