// The sales of one item on the market.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowMarketSearch final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketSearch)

public:
    void UpdateUIByItemChange();
};
