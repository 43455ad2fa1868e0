#include "game/hud/VtUIWindowPanelhudGroupLT.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowPanelhudGroupLT, VtUIWindow)

void VtUIWindowPanelhudGroupLT::ShowDailyMissionIcon(bool isShow) { NotBuilt(); }
