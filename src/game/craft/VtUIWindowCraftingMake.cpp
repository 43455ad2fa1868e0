#include "game/craft/VtUIWindowCraftingMake.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowCraftingMake, VtUIWindow)

void VtUIWindowCraftingMake::UpdateCraftingMakeWindow() { NotBuilt(); }
