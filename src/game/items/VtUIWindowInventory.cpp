#include "game/items/VtUIWindowInventory.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowInventory, VtUIWindow)

void VtUIWindowInventory::OpenInventory() { NotBuilt(); }
