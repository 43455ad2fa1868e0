// Who has eaten from one of the player's dishes.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowFoodEatFriendList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodEatFriendList)

public:
    // Shows that the player has blocked one of them.
    void RefreshBlockUser(const Text& playerId);
};
