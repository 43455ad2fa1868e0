#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShopSetBuyInfo, VtUIWindow)

void VtUIWindowShopSetBuyInfo::SetBuyItem_UpdateLayoutScroll() { NotBuilt(); }

void VtUIWindowShopSetBuyInfo::ShowLimitedPopup(int32_t itemId) { NotBuilt(); }

void VtUIWindowShopSetBuyInfo::ShowBuyAllButton(bool isShown) { NotBuilt(); }
