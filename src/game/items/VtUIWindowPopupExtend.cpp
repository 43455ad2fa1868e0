#include "game/items/VtUIWindowPopupExtend.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowPopupExtend, VtUIWindow)

bool VtUIWindowPopupExtend::ShowInventoryExtendWindow(const Text& notice) { return NotBuilt(false); }

bool VtUIWindowPopupExtend::ShowDressRoomExtendWindow(const Text& notice) { return NotBuilt(false); }
