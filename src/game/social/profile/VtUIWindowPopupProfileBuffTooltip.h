// All buffs that the player has now: those of the clothes, the perfumes and the pet.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowPopupProfileBuffTooltip final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupProfileBuffTooltip)

public:
    Ref<VtUILayoutScrollView> LayoutScroll;

    void UpdateList();

    void OnAwakeUI() override;
    void OnShowAfter() override;
};
