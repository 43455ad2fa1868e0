// Edits the guild's message, which its members and everybody who looks for a guild can read.
#pragma once

#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIInput;

class VtUIWindowPopupGuildmessage final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupGuildmessage)

public:
    void ShowPopupGuildMessage() { ShowWindow(); }
    void OnShowAfter() override;

    void OnChange_EditMessage();
    void OnButton_EditMessage();
    void OnButton_Close();

    // Set by the layout.
    Ref<UIInput> m_Input;
    Ref<Label> m_MessageLengthLabel;  // shows how many more characters can be typed

private:
    TextDraft draft;
};
