// The ship's window: the crew, the running voyage and the season.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowVoyageMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowVoyageMain)

public:
    void UpdateInfo();
};
