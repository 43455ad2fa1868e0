/*
 * Registers the window with DESCRIBE_NOT_BUILT, as a kind of VtUIWindow.
 */
#include "game/farm/VtUIWindowMineMultiSlot.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMineMultiSlot, VtUIWindow)
