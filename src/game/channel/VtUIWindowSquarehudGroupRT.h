// The buttons at the right of the screen in the square: for leaving the square, and for the timeline.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowSquarehudGroupRT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSquarehudGroupRT)

public:
    void OnAwakeUI() override;
    void OnShowActionFinish() override;

    void OnButton_Timeline();
    // GoHome asks "home or villa?" if the player has a parked car and a villa. Otherwise both ask "home or guild hall?"
    void GoHome();
    void GoHome_OR_Guild();
};
