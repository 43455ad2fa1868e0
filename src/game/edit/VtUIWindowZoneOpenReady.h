// Shows what it takes to open a zone, and opens it.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowZoneOpenReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowZoneOpenReady)

public:
    void ShowZoneOpenReady(int32_t zoneID);
};
