// The player founds a guild here by entering a name and paying. The server refuses names that are taken or banned. The
// popup then stays open with the typed name.
#pragma once

#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIInput;
class VtUIButton;
class VtUIMessageBox;
enum class Ref_PriceType : int32_t;
enum class Type_MessageBoxResult : int32_t;

class VtUIWindowGuildBuildPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildBuildPopup)

public:
    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Enables the button while the name has a valid length.
    void OnChange_Input();
    void OnButton_BuildGuild();
    void ConfirmBuildGuild(VtUIMessageBox* box, Type_MessageBoxResult answer);

    // Set by the layout.
    Ref<UIInput> m_NameInput;
    Ref<VtUIButton> m_BuildButton;
    Ref<Label> m_PriceLabel;
    int32_t PriceValue;
    Ref_PriceType PriceType;

    VtUIWindowGuildBuildPopup();

private:
    TextDraft draft;
    std::string m_guildName;  // the name that the player is asked to confirm
    Ref<VtUIMessageBox> m_msgBox;
};
