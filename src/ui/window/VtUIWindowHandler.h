// Lets a button show, hide or toggle a window. The button's event list names the method to call:
// "onClick VtUIWindowHandler.CurrentType_Show".
#pragma once

#include "engine/scene/Component.h"

class VtUIWindowHandler final : public Component {
    CLASS_TYPE(VtUIWindowHandler)

public:
    std::string windowName;
    float WaitSeconds = 0;
    std::string CustomSubState;  // the sub-state in which the window opens

    // Show, hide or toggle the window called windowName. A window that is blocked for this build or login stays closed.
    void CurrentType_Show();
    void CurrentType_Hide();
    void CurrentType_Toggle();
    // Show, hide or toggle the window that contains the button.
    void ParentWindow_Show() { Act(&VtUIWindowHandler::Do_ParentWindow_Show); }
    void ParentWindow_Hide() { Act(&VtUIWindowHandler::Do_ParentWindow_Hide); }
    void ParentWindow_Toggle() { Act(&VtUIWindowHandler::Do_ParentWindow_Toggle); }

    // The functions above wait for WaitSeconds, and then call the functions below.
    void Do_CurrentType_Show();
    void Do_CurrentType_Hide();
    void Do_CurrentType_Toggle();
    void Do_ParentWindow_Show();
    void Do_ParentWindow_Hide();
    void Do_ParentWindow_Toggle();

private:
    void Act(void (VtUIWindowHandler::*action)());
};
