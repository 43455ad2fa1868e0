// Finds a guild to join, or founds one.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuildJoin final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildJoin)

public:
    void OnShowWindow();
};
