// The details of one request of the board.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRequestInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestInfo)

public:
    void UpdateUIByItemChange();
    // Opens the last request again.
    void ShowWindowForce();
    // How many items the shown request asks for.
    int32_t CurrentRequestRequireCount() const;
};
