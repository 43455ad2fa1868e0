// The tool that the player drags over ripe plots.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;

class VtUIWindowMenuGatherTool final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMenuGatherTool)

public:
    // Opens the tool, or harvests at once.
    void ShowFarmGatherTool(VtPlacementObject& placementObject);
};
