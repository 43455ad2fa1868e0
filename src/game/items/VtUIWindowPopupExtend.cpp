#include "game/items/VtUIWindowPopupExtend.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupExtend, VtUIWindow)

bool VtUIWindowPopupExtend::ShowInventoryExtendWindow(const Text& notice) { return NotBuilt(false); }

bool VtUIWindowPopupExtend::ShowDressRoomExtendWindow(const Text& notice) { return NotBuilt(false); }
