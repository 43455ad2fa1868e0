// The buttons at the right of the screen while the player is in the square: for leaving the square, and for the
// timeline.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowSquarehudGroupRT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSquarehudGroupRT)

public:
    void OnAwakeUI() override;
    void OnShowActionFinish() override;

    void OnButton_Timeline();
    // Asks "home or villa?" if the player has a parked car and a villa. Otherwise calls GoHome_OR_Guild.
    void GoHome();
    void GoHome_OR_Guild();
};
