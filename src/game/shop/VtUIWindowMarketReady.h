// Puts an item up for sale on the market.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowMarketReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketReady)

public:
    void UpdateUIByItemChange();
};
