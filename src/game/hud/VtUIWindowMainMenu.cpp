#include "game/hud/VtUIWindowMainMenu.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowMainMenu, VtUIWindow)

void VtUIWindowMainMenu::ShowTempPetEventTooltip() { NotBuilt(); }
