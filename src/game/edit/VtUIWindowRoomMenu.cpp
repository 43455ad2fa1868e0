/*
 * Marks the room menu as not built; SetRoominfo only calls NotBuilt.
 */
#include "game/edit/VtUIWindowRoomMenu.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRoomMenu, VtUIWindow)

void VtUIWindowRoomMenu::SetRoominfo() { NotBuilt(); }
