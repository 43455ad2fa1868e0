// The guild's shop.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class Type_ShopTapType : int32_t;
struct TIndicatorOption;

class VtUIWindowGuildShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildShop)

public:
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
    // Fills the list of the present tab.
    void UpdateLayout(const TIndicatorOption* IndiOption, bool SaveScroll);
};
