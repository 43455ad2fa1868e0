#include "game/shop/VtUIWindowMarketReady.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowMarketReady, VtUIWindow)

void VtUIWindowMarketReady::UpdateUIByItemChange() { NotBuilt(); }
