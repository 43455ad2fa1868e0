#include "game/craft/VtUIWindowRecipeInfo.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRecipeInfo, VtUIWindow)

void VtUIWindowRecipeInfo::ShowRecipeInfo(std::shared_ptr<CDInventoryStackItem> StackItem) { NotBuilt(); }
