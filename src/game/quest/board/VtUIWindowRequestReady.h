// Where the player asks other players for an item.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_ItemData;

class VtUIWindowRequestReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestReady)

public:
    void ShowRequestReadyWindow(Row<DBC_ItemData> ItemData);
};
