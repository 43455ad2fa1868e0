// The login scene's window. It has a page with the logo, a page with the login buttons and, in developers' builds, a
// page to enter a player id (VtUILocalLogin). VtStartLogin shows the window and sets the page. The login buttons set
// a game status. The platform manager then does the login.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class eVtUISubState : int32_t;

class VtUIWindowLoginMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginMain)

public:
    // Set by the layout.
    Ref<VtUISubState> SubState;
    Ref<Node> GuestLoginButtonGroup, AppleLoginButtonGroup;  // always hidden: the game offers neither login

    // Sets the page. If the window isn't shown yet, the page changes when the window has opened.
    void SetTargetSubState(eVtUISubState state);
    void SetSubState(const std::string& stateName);

    void OnButton_LoginOrrin();
    void OnButton_LoginSIWA();
    void OnButton_LoginGuest();
    void OnButton_LoginToServer();  // starts the platform's session again

    void OnAwakeUI() override;
    void OnShowActionFinish() override;

private:
    std::string TargetSubState;
};
