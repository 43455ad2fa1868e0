// The main shop.
#pragma once

#include "generated/enums/Type_ShopTapType.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShop)

public:
    Type_ShopTapType OpenTabType = Type_ShopTapType::TREE;  // the tab to open on
    bool IsKeepTab = false;                                 // the next showing stays on the present tab
};
