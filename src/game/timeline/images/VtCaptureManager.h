// The window in which the player photographs the field.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtCaptureManager final : public VtUIWindow {
    CLASS_TYPE(VtCaptureManager)

public:
    // The one that was made last, or null.
    static VtCaptureManager* GET();

    void SetIsGetDailyRoomShareReward(bool value);
};
