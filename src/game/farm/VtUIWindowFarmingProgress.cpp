#include "game/farm/VtUIWindowFarmingProgress.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFarmingProgress, VtUIWindow)

void VtUIWindowFarmingProgress::ShowFarmInfo(VtPlacementObject& placementObject) { NotBuilt(); }

void VtUIWindowFarmingProgress::CloseFarmInfo() { NotBuilt(); }

bool VtUIWindowFarmingProgress::IsMyOwnerObject(const VtPlacementObject& placementObject) const {
    return NotBuilt(false);
}
