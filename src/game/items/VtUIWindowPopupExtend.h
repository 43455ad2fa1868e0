// Offers more slots for the bag or the dress room.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupExtend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupExtend)

public:
    bool ShowInventoryExtendWindow(const Text& notice = {});
    bool ShowDressRoomExtendWindow(const Text& notice = {});
};
