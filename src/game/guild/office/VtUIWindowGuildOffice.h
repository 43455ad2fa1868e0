// The guild's office: its mark, level and message, and what the player has contributed.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuildOffice final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildOffice)

public:
    // Shows the office's present values.
    void UpdateGuildOfficeUI();
};
