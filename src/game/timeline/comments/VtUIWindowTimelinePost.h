// One post with its comments.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelinePost final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelinePost)

public:
    // Removes the comments of somebody whom the player has blocked, and closes if the post is theirs.
    void RefreshBlockUser(const Text& playerId);
    // The player has another main photo.
    void UpdateMyProfileUrl(const Text& Url);
};
