// Briefly announces an achievement that the player has just reached. A tap opens the achievements window.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
struct CDAchievementInfo;

class VtUIWindowAchieveObtainPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAchieveObtainPopup)

public:
    void SetData(const CDAchievementInfo& info);
    void OnClick();

    // Set by the layout.
    float ObtainDelay = 3;  // seconds from one announcement to the next
    Ref<Sprite> Sprite_Medal;
    Ref<Label> Label_name, Label_des;
};
