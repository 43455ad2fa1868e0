// The quest book.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowQuestMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestMain)

public:
    void UpdateQuestInfo();
};
