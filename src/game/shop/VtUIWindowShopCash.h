// The currency shop.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class eVtIndicatorOption : int32_t;
enum class Type_ShopTapType : int32_t;

class VtUIWindowShopCash final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopCash)

public:
    void SetCashShopTab(Type_ShopTapType tab);
    void UpdateLayoutScroll();

    void FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option);
};
