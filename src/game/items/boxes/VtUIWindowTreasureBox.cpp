#include "game/items/boxes/VtUIWindowTreasureBox.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTreasureBox, VtUIWindow)

void VtUIWindowTreasureBox::ShowTreasureBox(std::shared_ptr<CDInventoryStackItem> stack, Row<DBC_BoxData> box,
                                            bool showRateButton) {
    NotBuilt();
}
