/*
 * Takes the goods to point at, but only calls NotBuilt.
 */
#include "game/shop/VtUIWindowShopNpc.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShopNpc, VtUIWindow)

void VtUIWindowShopNpc::FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option) { NotBuilt(); }
