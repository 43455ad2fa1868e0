/*
 * Describes the window as a VtUIWindow; SetRefreshButton only calls NotBuilt.
 */
#include "game/social/VtUIWindowGuestBookMain.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowGuestBookMain, VtUIWindow)

void VtUIWindowGuestBookMain::SetRefreshButton(bool isShow) { NotBuilt(); }
