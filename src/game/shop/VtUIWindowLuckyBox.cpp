#include "game/shop/VtUIWindowLuckyBox.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowLuckyBox, VtUIWindow)

void VtUIWindowLuckyBox::UpdateLayoutScroll() { NotBuilt(); }
