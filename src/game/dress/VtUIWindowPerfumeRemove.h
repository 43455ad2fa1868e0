// Shows the perfume of a slot, and offers to take it off.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPerfumeRemove final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPerfumeRemove)

public:
    void SetInfo(int32_t slotIndex);
};
