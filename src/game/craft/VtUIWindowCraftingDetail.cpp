#include "game/craft/VtUIWindowCraftingDetail.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowCraftingDetail, VtUIWindow)
