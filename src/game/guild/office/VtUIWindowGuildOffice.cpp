#include "game/guild/office/VtUIWindowGuildOffice.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildOffice, VtUIWindow)

void VtUIWindowGuildOffice::UpdateGuildOfficeUI() { NotBuilt(); }
