// The window that shows a dish's password and lets the player remove the password.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;
class Toggle;
class VtObjectHandler;

class VtUIWindowFoodPasswordUnlock final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodPasswordUnlock)

public:
    void OnHideBefore() override;

    void ShowFoodPasswordUnlock(std::shared_ptr<CDFieldObject> cdFieldObject, bool isEditMode);

    void OnButton_ApplyAll();
    void OnButton_Confirm();

    Ref<VtObjectHandler> m_objHandler;  // set by the layout
    Ref<Toggle> m_allToggle;

private:
    bool m_isEditMode = false;
};
