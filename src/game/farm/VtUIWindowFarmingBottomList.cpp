/*
 * ShowFarmSelectList passes straight to NotBuilt and does not read the plot.
 */
#include "game/farm/VtUIWindowFarmingBottomList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFarmingBottomList, VtUIWindow)

void VtUIWindowFarmingBottomList::ShowFarmSelectList(VtPlacementObject& placementObject) { NotBuilt(); }
