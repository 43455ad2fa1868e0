#include "game/craft/VtUIWindowCraftingMake.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowCraftingMake, VtUIWindow)

void VtUIWindowCraftingMake::UpdateCraftingMakeWindow() { NotBuilt(); }
