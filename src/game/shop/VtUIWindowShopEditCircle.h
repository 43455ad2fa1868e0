// The ring of buttons around goods that are bought by placing them.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowShopEditCircle final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopEditCircle)

public:
    bool IsShopEdit = false;  // goods are being placed
};
