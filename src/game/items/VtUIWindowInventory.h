// The player's bag.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowInventory final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowInventory)

public:
    void OpenInventory();
};
