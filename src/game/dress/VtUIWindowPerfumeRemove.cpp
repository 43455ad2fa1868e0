/*
 * Registers the window's type as one that is not built.
 */
#include "game/dress/VtUIWindowPerfumeRemove.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPerfumeRemove, VtUIWindow)

void VtUIWindowPerfumeRemove::SetInfo(int32_t slotIndex) { NotBuilt(); }
