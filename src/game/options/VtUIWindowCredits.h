// Shows who made the game, and which version of its data is in use.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;

class VtUIWindowCredits final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCredits)

public:
    Ref<Label> Text_DataVersion;

    void OnShowAfter() override;
    // Shows the server's data version after "S", and the version of the client's tables after "C".
    void SettingLabel();
};
