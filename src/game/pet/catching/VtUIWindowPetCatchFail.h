// Says that the pet has run away, and that the food is lost.
#pragma once

#include "ui/window/VtUIWindow.h"

class Sprite;

class VtUIWindowPetCatchFail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCatchFail)

public:
    void ShowPetCatchFail(int32_t foodItemId);
    // Ends the catching game.
    void OnHideAfter() override;

    Ref<Sprite> m_foodSprite;  // set by the layout
};
