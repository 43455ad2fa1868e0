/*
 * Registers the window with DESCRIBE_NOT_BUILT; ShowFarmSelect hands straight over to NotBuilt and
 * ignores its plot.
 */
#include "game/farm/VtUIWindowItemFarmingBottomList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemFarmingBottomList, VtUIWindow)

void VtUIWindowItemFarmingBottomList::ShowFarmSelect(VtPlacementObject& placementObject) { NotBuilt(); }
