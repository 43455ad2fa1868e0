#include "game/shop/VtUIWindowShopEditCircle.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowShopEditCircle, VtUIWindow)
