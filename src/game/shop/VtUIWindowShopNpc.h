// The villagers' shop.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class eVtIndicatorOption : int32_t;

class VtUIWindowShopNpc final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopNpc)

public:
    // Points at goods when the list is next filled.
    void FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option);
};
