#include "game/hud/VtUIWindowPanelhudGroupLT.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPanelhudGroupLT, VtUIWindow)

void VtUIWindowPanelhudGroupLT::ShowDailyMissionIcon(bool isShow) { NotBuilt(); }
