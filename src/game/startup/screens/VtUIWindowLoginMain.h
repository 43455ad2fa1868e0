// The window of the login scene. Its pages are the logo, the buttons of those who can vouch for the player, and, for
// developers, a field for a player's id. VtStartLogin shows it and says which page it has; a button starts nothing but
// a status of the game, and the platform manager does the login.
#pragma once

#include "ui/window/VtUIWindow.h"

class UIInput;
enum class eVtUISubState : int32_t;

class VtUIWindowLoginMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginMain)

public:
    // ---- What the layout gives
    Ref<UIInput> InputName;  // a developer's id
    Ref<VtUISubState> SubState;
    Ref<Node> GuestLoginButtonGroup, AppleLoginButtonGroup;  // hidden: neither login is offered here

    // The page to show: now, or when the window has come.
    void SetTargetSubState(eVtUISubState state);
    void SetSubState(const std::string& stateName);

    // ---- Clicks
    void OnButton_LoginOrrin();
    void OnButton_LoginSIWA();
    void OnButton_LoginGuest();
    void OnButton_LoginToLocal();   // in builds for developers alone
    void OnButton_LoginToServer();  // starts the platform's session again

    void OnAwakeUI() override;
    void OnShowActionFinish() override;

private:
    std::string TargetSubState;
};
