// Shows an object whose upgrade has finished.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtPlacementObject;
enum class Ref_CraftType : int32_t;

class VtUIWindowItemUpgradeResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemUpgradeResult)

public:
    void Request_ItemUpgradeResult(VtPlacementObject* object, Ref_CraftType craftType, bool IsPass);
};
