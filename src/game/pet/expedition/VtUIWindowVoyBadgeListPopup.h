// Shows which badge each rank in a voyage season earns.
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
