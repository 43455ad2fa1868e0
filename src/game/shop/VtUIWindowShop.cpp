#include "game/shop/VtUIWindowShop.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShop, VtUIWindow)
