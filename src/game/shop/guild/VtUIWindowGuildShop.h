// The guild's shop.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class Type_ShopTapType : int32_t;

class VtUIWindowGuildShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildShop)

public:
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
};
