#include "game/shop/guild/VtUIWindowGuildShop.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildShop, VtUIWindow)

void VtUIWindowGuildShop::OnItemShopTabSlotClick(Type_ShopTapType tab) { NotBuilt(); }

void VtUIWindowGuildShop::UpdateLayout(const TIndicatorOption* IndiOption, bool SaveScroll) { NotBuilt(); }
