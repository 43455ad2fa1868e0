// Where the player chooses an item to ask for.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRequestSelect final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestSelect)

public:
    void ShowRequestSelectWindow();
    void SearchRequestItemByKeyword(const std::string& keyword);
};
