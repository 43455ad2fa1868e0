// Shows what the next grade of an object costs, and starts the upgrade.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;

class VtUIWindowItemUpgrade final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemUpgrade)

public:
    void OpenItemUpgradeUI(const std::shared_ptr<CDFieldObject>& object, bool IsOnlyUpdate);
    void UpdateUIByItemChange();
};
