#include "game/craft/VtUIWindowItemUpgrade.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowItemUpgrade, VtUIWindow)

void VtUIWindowItemUpgrade::UpdateUIByItemChange() { NotBuilt(); }
