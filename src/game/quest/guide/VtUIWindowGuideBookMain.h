// The guide book.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuideBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookMain)

public:
    void init();
    bool OpenByButton = false;  // whoever opens the window has called init
};
