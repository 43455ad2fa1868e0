/*
 * Answers a change of items with NotBuilt, whatever sales are listed.
 */
#include "game/shop/VtUIWindowMarketSearch.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMarketSearch, VtUIWindow)

void VtUIWindowMarketSearch::UpdateUIByItemChange() { NotBuilt(); }
