// On a button: shows, hides or toggles a window by its name, or the window that the button lies in, at once or after a
// while. The button's list names the operation: "onClick VtUIWindowHandler.CurrentType_Show".
#pragma once

#include "engine/scene/Component.h"

class VtUIWindow;

class VtUIWindowHandler final : public Component {
    CLASS_TYPE(VtUIWindowHandler)

public:
    std::string windowName;
    float WaitSeconds = 0;
    std::string CustomSubState;  // the looks that the window takes

    // Nothing when the build or the login refuses the window.
    void CurrentType_Show();
    void CurrentType_Hide();
    void CurrentType_Toggle();
    void ParentWindow_Show() { Act(&VtUIWindowHandler::Do_ParentWindow_Show); }
    void ParentWindow_Hide() { Act(&VtUIWindowHandler::Do_ParentWindow_Hide); }
    void ParentWindow_Toggle() { Act(&VtUIWindowHandler::Do_ParentWindow_Toggle); }

    // Without the wait.
    void Do_CurrentType_Show();
    void Do_CurrentType_Hide();
    void Do_CurrentType_Toggle();
    void Do_ParentWindow_Show();
    void Do_ParentWindow_Hide();
    void Do_ParentWindow_Toggle();

private:
    void Act(void (VtUIWindowHandler::*action)());
};
