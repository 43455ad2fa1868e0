// The player's own profile: photos, name, title and the message of the day.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupProfile final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupProfile)

public:
    // After the nickname has changed.
    void ReAlignName();
};
