#include "game/craft/VtUIWindowReformMake.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowReformMake, VtUIWindow)

void VtUIWindowReformMake::UpdateCraftingMakeWindow() { NotBuilt(); }
