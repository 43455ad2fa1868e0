// Shows the password of a dish, and takes it off.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;

class VtUIWindowFoodPasswordUnlock final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodPasswordUnlock)

public:
    void ShowFoodPasswordUnlock(std::shared_ptr<CDFieldObject> cdFieldObject, bool isEditMode);
};
