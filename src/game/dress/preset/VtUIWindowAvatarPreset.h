// Lists the player's avatars, followed by the slot that can be bought next. The cells do the rest.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowAvatarPreset final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAvatarPreset)

public:
    // Asks the server for the avatars if they aren't known yet.
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Both build the list anew; the second keeps the scroll position.
    void UpdateInfo() { UpdateLayoutScrollView(false); }
    void ReflashInfo() { UpdateLayoutScrollView(true); }

    Ref<VtUILayoutScrollView> LayoutScroll;  // set by the layout

private:
    void UpdateLayoutScrollView(bool showPosSave);
};
