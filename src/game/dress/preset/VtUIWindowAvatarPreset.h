// Lists the player's avatars, followed by the slot that can be bought next. The cells (VtUILayoutAvatarPresetSlot)
// handle everything else.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutScrollView;

class VtUIWindowAvatarPreset final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAvatarPreset)

public:
    // Opens the window for a player who wants to dress another avatar. It closes after the switch to that avatar.
    void ShowForClothes(int32_t avatarId);
    // Called when the player has switched to another avatar.
    void OnSwitched(int32_t avatarId);

    // Asks the server for the avatars if they aren't known yet.
    void OnShowAfter() override;
    void OnHideAfter() override;

    // UpdateInfo and ReflashInfo rebuild the list. ReflashInfo keeps the scroll position.
    void UpdateInfo() { UpdateLayoutScrollView(false); }
    void ReflashInfo() { UpdateLayoutScrollView(true); }

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScroll;
    Ref<Label> About;

private:
    void UpdateLayoutScrollView(bool showPosSave);

    int32_t toDressId = 0;  // the avatar that the player wants to dress, or 0
};
