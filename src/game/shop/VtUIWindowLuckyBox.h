// The list of lucky boxes.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowLuckyBox final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBox)

public:
    void UpdateLayoutScroll();
};
