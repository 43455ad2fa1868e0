#include "game/farm/VtUIWindowMenuGatherTool.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMenuGatherTool, VtUIWindow)

void VtUIWindowMenuGatherTool::ShowFarmGatherTool(VtPlacementObject& placementObject) { NotBuilt(); }
