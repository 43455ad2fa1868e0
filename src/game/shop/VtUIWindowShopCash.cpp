#include "game/shop/VtUIWindowShopCash.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowShopCash, VtUIWindow)

void VtUIWindowShopCash::SetCashShopTab(Type_ShopTapType tab) { NotBuilt(); }

void VtUIWindowShopCash::UpdateLayoutScroll() { NotBuilt(); }
