#include "game/shop/VtUIWindowShop.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShop, VtUIWindow)

void VtUIWindowShop::FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option) { NotBuilt(); }
