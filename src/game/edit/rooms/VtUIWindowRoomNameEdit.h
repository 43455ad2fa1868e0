// Asks the player for the name of a room, a pet or an avatar. Checks the name and the price, and sends the request.
#pragma once

#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Button;
class UIInput;

class VtUIWindowRoomNameEdit final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomNameEdit)

public:
    void ShowSetRoomName(int64_t fieldUniqueKey, const std::string& name);
    void ShowSetPetName(int64_t petId, bool isFree, const std::string& name);
    void ShowSetAvatarName(int32_t avatarId, const std::string& name);
    // Asks for the name of a new avatar, and then buys the avatar. The look and the price come from the dress room.
    void ShowSetAddAvatar(const std::string& defaultName);

    void OnShowAfter() override;
    void OnShowActionFinish() override;

    void OnChange_Input();
    void OnClick_Change();
    // If something has been typed, asks before closing.
    void OnClick_Close();

    // Set by the layout.
    Ref<UIInput> m_Input;
    Ref<Button> m_ChangeButton;

private:
    using Action = void (VtUIWindowRoomNameEdit::*)(const std::string& typed);

    void Open(int64_t uniqueKey, const std::string& name, Action onChange, bool isButtonDrivenByInput);
    // Whether a name can be used. If not, the player is told.
    bool ConfirmName();
    void ChangeRoomName(const std::string& typed);
    void ChangePetName(const std::string& typed);
    void ChangeAvatarName(const std::string& typed);
    void ChangeAddAvatar(const std::string& typed);

    int64_t m_UniqueKey = 0;  // the id of the room, the pet or the avatar
    TextDraft name;
    std::string m_Name;  // the name with which the window was opened
    bool m_IsFree = false;
    Action OnChange = nullptr;
    bool IsEnableButtonByChangeInput = false;  // if true, the button is disabled while the name is blank
};
