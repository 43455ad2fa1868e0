#include "game/items/VtUIWindowInventory.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowInventory, VtUIWindow)

void VtUIWindowInventory::OpenInventory() { NotBuilt(); }
