#include "game/guild/hall/VtUIWindowGuildInventory.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildInventory, VtUIWindow)

void VtUIWindowGuildInventory::UpdateInventoryTabByType(Type_InvenTapType TabType) { NotBuilt(); }

void VtUIWindowGuildInventory::ResponseRefreshItemList() { NotBuilt(); }
