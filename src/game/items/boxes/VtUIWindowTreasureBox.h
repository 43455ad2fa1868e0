// Shows what a box may hold, and opens or sells it.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
struct DBC_BoxData;

class VtUIWindowTreasureBox final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTreasureBox)

public:
    void ShowTreasureBox(std::shared_ptr<CDInventoryStackItem> stack, Row<DBC_BoxData> box, bool showRateButton);
};
