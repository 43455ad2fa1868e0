// The options window.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGameOption final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGameOption)

public:
    // Refills the labels of the account and the versions.
    void SettingLabel();
};
