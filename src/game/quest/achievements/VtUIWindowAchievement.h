// The player's achievements and titles.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowAchievement final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAchievement)

public:
    bool IsListOpenState() const;
    void UpdateAchieveList();
};
