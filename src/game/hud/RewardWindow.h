// The base class of windows that show rewards. The rewards fly to the HUD when the window closes.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class RewardWindow : public VtUIWindow {
    CLASS_TYPE(RewardWindow)

public:
    void OnHideActionStart() override;
    void OnHideAfter() override;

protected:
    RewardFlight gains;
};
