// Shows over a growing plot how long it still takes.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;

class VtUIWindowFarmingProgress final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFarmingProgress)

public:
    void ShowFarmInfo(VtPlacementObject& placementObject);
    void CloseFarmInfo();
    bool IsMyOwnerObject(const VtPlacementObject& placementObject) const;
};
