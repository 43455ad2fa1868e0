// Who has eaten from one of the player's dishes.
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
    // Shows that the player has blocked somebody in the list.
    void RefreshBlockUser(const Text& playerId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_friendsLayout;
    Ref<Label> m_friendCountLabel;
};
