#include "game/hud/VtUIWindowMainMenu.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMainMenu, VtUIWindow)

void VtUIWindowMainMenu::ShowTempPetEventTooltip() { NotBuilt(); }
