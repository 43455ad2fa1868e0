/*
 * Hands the exchange of points to NotBuilt, without using the goods or the points.
 */
#include "game/shop/VtUIWindowLuckyBoxMPointChange.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowLuckyBoxMPointChange, VtUIWindow)

void VtUIWindowLuckyBoxMPointChange::ShowMPointChange(Row<DBC_LBGoods> goods, int32_t mPoint) { NotBuilt(); }
