#include "game/shop/VtUIWindowShopCash.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShopCash, VtUIWindow)

void VtUIWindowShopCash::SetCashShopTab(Type_ShopTapType tab) { NotBuilt(); }

void VtUIWindowShopCash::UpdateLayoutScroll() { NotBuilt(); }

void VtUIWindowShopCash::FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option) { NotBuilt(); }
