/*
 * Passes the start of a placing to NotBuilt, and leaves IsShopEdit unchanged itself.
 */
#include "game/shop/VtUIWindowShopEditCircle.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShopEditCircle, VtUIWindow)

void VtUIWindowShopEditCircle::ShowCircleUI(Row<DBC_ShopGoods>, Goods_BuyPlaceType, bool) { NotBuilt(); }
