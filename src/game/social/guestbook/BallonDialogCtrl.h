// A speech balloon over any object of the field. It can be tapped, and lasts until the object is hidden.
#pragma once

#include "engine/scene/Component.h"

class VtUIWindowBalloonDialog;

class BallonDialogCtrl final : public Component {
    CLASS_TYPE(BallonDialogCtrl)

public:
    // Shows the beginning of an entry of the guest book.
    void SetContent(const std::string& text, Callback<> onClick);
    void DespawnSelf();

private:
    void OnLateFrame() override { Follow(); }
    void OnDisabled() override;
    void Follow();

    Ref<VtUIWindowBalloonDialog> balloon;
};
