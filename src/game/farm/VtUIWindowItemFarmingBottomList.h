// The items that can be dragged onto a plot that uses them up.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;

class VtUIWindowItemFarmingBottomList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemFarmingBottomList)

public:
    void ShowFarmSelect(VtPlacementObject& placementObject);
};
