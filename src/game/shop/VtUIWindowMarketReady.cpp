/*
 * Answers a change of the player's items with a call of NotBuilt.
 */
#include "game/shop/VtUIWindowMarketReady.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMarketReady, VtUIWindow)

void VtUIWindowMarketReady::UpdateUIByItemChange() { NotBuilt(); }
