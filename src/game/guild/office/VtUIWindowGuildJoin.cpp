/*
 * Describes the window as not built. Showing it calls NotBuilt first.
 */
#include "game/guild/office/VtUIWindowGuildJoin.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildJoin, VtUIWindow)

void VtUIWindowGuildJoin::OnShowWindow() {
    NotBuilt();
    ShowWindow();
}
