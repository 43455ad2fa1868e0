// Edits one of the short texts that other players see: the message of the day, or a greeting for visitors.
#pragma once

#include "engine/ui/UIInput.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupEditMessage final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupEditMessage)

public:
    // Set by the layout.
    Ref<UIInput> m_Input;
    Ref<Label> m_MessageLengthLabel;  // how many more characters can be typed
    Ref<Label> m_Title;
    ReturnKey m_ReturnKeyToday = ReturnKey::Default, m_ReturnKeyGreeting = ReturnKey::Submit;
    int32_t m_MaxLineToday = 4, m_MaxLineGreeting = 1;

    void ShowPopupEditTodayMessage();
    // Edits one of the three greetings of a type. `param` is its index, from 0 to 2.
    void ShowPopupEditGreetingMessage(Type_FriendScriptType type, int32_t param);
    // Called when the server has stored the text.
    void OnSaved() { CloseWindow(); }

    void OnShowBefore() override;
    void OnShowAfter() override;

    void OnChange_EditMessage();
    void OnButton_EditMessage();
    void OnButton_Close();

private:
    std::string GetSavedText() const;

    TextDraft draft;
    bool m_isToday = false;
    Type_FriendScriptType m_type = Type_FriendScriptType::FSGETHEART;
    int32_t m_param = 0;
};
