// Shows furniture at full size, and clothes on the player.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_ItemData;

class VtUIWindowItemPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemPreview)

public:
    void ShowPreviewWindow(Row<DBC_ItemData> item);
};
