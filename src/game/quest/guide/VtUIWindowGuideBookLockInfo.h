// Tells how to meet a villager: which quests to finish, or what to own.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class VtUILayoutScrollView;

class VtUIWindowGuideBookLockInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookLockInfo)

public:
    // Opens the window if the player needs quests or items to meet this villager.
    void SetData(int32_t npcId);
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Sprite> LockSprite;
    Ref<Label> TitleLabel;
    Ref<VtUILayoutScrollView> ListScrollView;
};
