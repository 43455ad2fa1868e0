// The pieces of a set, which are bought one by one or all together.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowShopSetBuyInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopSetBuyInfo)

public:
    void SetBuyItem_UpdateLayoutScroll();
    // Tells the player if a piece of the set has reached its limit.
    void ShowLimitedPopup(int32_t itemId);
    void ShowBuyAllButton(bool isShown);
};
