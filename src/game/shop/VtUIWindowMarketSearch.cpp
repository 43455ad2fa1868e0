#include "game/shop/VtUIWindowMarketSearch.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowMarketSearch, VtUIWindow)

void VtUIWindowMarketSearch::UpdateUIByItemChange() { NotBuilt(); }
