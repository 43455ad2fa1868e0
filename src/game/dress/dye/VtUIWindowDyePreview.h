// Shows a dye's colours on the player's clothes.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_ItemData;

class VtUIWindowDyePreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyePreview)

public:
    void ShowDyePreview(Row<DBC_ItemData> dye);
};
