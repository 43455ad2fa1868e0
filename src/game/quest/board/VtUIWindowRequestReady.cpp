#include "game/quest/board/VtUIWindowRequestReady.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRequestReady, VtUIWindow)

void VtUIWindowRequestReady::ShowRequestReadyWindow(Row<DBC_ItemData> ItemData) {
    NotBuilt();
    ShowWindow();
}
