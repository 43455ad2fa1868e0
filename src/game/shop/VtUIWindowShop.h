// The main shop.
#pragma once

#include "generated/enums/Type_ShopTapType.h"
#include "ui/window/VtUIWindow.h"

enum class eVtIndicatorOption : int32_t;

class VtUIWindowShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShop)

public:
    Type_ShopTapType OpenTabType = Type_ShopTapType::TREE;  // the tab to open on
    bool IsKeepTab = false;                                 // the next showing stays on the present tab

    // Points at goods when the list is next filled.
    void FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option);
};
