#include "game/pet/expedition/VtUIWindowVoyageMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowVoyageMain, VtUIWindow)

void VtUIWindowVoyageMain::UpdateInfo() { NotBuilt(); }
