// Lists what the guild's reform bench can work on.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;

class VtUIWindowGuildReformSelect final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildReformSelect)

public:
    void ShowReformSelectWindow(int32_t craftItemId, std::shared_ptr<CDFieldObject> craftingObject);
};
