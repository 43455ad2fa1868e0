/*
 * ShowAmpouleSelect returns the result of NotBuilt(false), so callers must handle a refusal.
 */
#include "game/farm/VtUIWindowAmpouleBottomList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowAmpouleBottomList, VtUIWindow)

bool VtUIWindowAmpouleBottomList::ShowAmpouleSelect(VtPlacementObject& placementObject) { return NotBuilt(false); }
