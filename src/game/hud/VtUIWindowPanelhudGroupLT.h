// The group of icons at the top left of the HUD.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPanelhudGroupLT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPanelhudGroupLT)

public:
    void ShowDailyMissionIcon(bool isShow);
};
