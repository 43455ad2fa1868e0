#include "game/shop/VtUIWindowShop.h"

DESCRIBE_EMPTY(VtUIWindowShop, VtUIWindow)
