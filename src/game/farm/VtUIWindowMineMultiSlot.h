// The slots of a mine.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowMineMultiSlot final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMineMultiSlot)

public:
    int64_t fieldObject_uniqueKey = 0;  // of the mine
};
