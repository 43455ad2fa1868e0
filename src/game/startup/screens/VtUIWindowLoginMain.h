// The login scene's window. Its pages are the logo, the identity providers' buttons and, in developers' builds, a text
// input for a player id (VtUILocalLogin). VtStartLogin shows it and sets the page. Its buttons only set a game status;
// the platform manager does the login.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class eVtUISubState : int32_t;

class VtUIWindowLoginMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginMain)

public:
    // Set by the layout.
    Ref<VtUISubState> SubState;
    Ref<Node> GuestLoginButtonGroup, AppleLoginButtonGroup;  // always hidden: the game offers neither login

    // Sets the page, now or once the window has been shown.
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
