// The posts of the player and their friends.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineMain)

public:
    // Removes the posts of somebody whom the player has blocked.
    void RefreshBlockUser(const Text& playerId);
    // The player has another main photo.
    void UpdateMyProfileUrl(const Text& Url);
};
