// The window that lists who has eaten from one of the player's dishes.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDProfileImageSlot;
class Label;
class VtUILayoutScrollView;

class VtUIWindowFoodEatFriendList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodEatFriendList)

public:
    void OnHideBefore() override;

    void ShowFoodEatFriendList(const List<std::shared_ptr<CDProfileImageSlot>>& eatFriendList);
    // Redraws the row of somebody whom the player has just blocked.
    void RefreshBlockUser(const Text& playerId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_friendsLayout;
    Ref<Label> m_friendCountLabel;
};
