// Renames the player for a price. The window checks the format of the name and has the player confirm twice; the server
// refuses names that are taken or banned. After a refusal, the window stays open with the typed name.
#pragma once

#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class UIInput;
class VtUIButton;
class VtUIMessageBox;
struct ChangeNicknameRes;
struct RES_CHANGE_NICKNAME;
enum class Type_MessageBoxResult : int32_t;

class VtUIWindowNickNameChange final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowNickNameChange)

public:
    Ref<UIInput> NickNameInput;
    Ref<VtUIButton> btnChange;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;

    // Enables the button while the name has a valid length.
    void OnChange_Input();
    void OnButton_NickNameChange();

    void OnResChangeNickname_Nimbo(const ChangeNicknameRes& data);
    void OnResChangeNicname_Client(const RES_CHANGE_NICKNAME&) { ChangeNickName(); }
    // Shows the new name in place of the old one, and closes the window. In edit mode, also subtracts the
    // price from the money in CDEditMode::EditProfile.
    void ChangeNickName();

private:
    void OnNameConfirmed(VtUIMessageBox*, Type_MessageBoxResult answer);
    void OnPaymentConfirmed(VtUIMessageBox*, Type_MessageBoxResult answer);

    TextDraft draft;
    std::string NickName;  // the name that the player last chose
};
