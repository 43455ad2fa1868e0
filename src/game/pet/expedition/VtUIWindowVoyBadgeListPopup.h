// Shows the badge for each rank in a voyage season.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowVoyBadgeListPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowVoyBadgeListPopup)

public:
    void OnShowWindow();
    void OnButton_Confirm() { CloseWindow(); }

    Ref<VtUILayoutScrollView> m_scrollView;  // set by the layout
};
