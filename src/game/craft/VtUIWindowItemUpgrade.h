// Shows what the next grade of an object costs, and starts the upgrade.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowItemUpgrade final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemUpgrade)

public:
    void UpdateUIByItemChange();
};
