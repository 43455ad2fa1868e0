/*
 * Takes a guild's name from the player, checks it, and sends the founding request after a
 * confirmation. The button is usable only for a valid length; pressing it checks blanks and
 * letters and opens the question. ConfirmBuildGuild then checks the balance and sends the name
 * that was stored for the question.
 */
#include "game/guild/join/VtUIWindowGuildBuildPopup.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIInput.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowGuildBuildPopup, VtUIWindow, FIELD(m_NameInput), FIELD(m_BuildButton), FIELD(m_PriceLabel),
         FIELD(PriceValue), FIELD(PriceType))
HANDLERS(VtUIWindowGuildBuildPopup, HANDLER(OnChange_Input), HANDLER(OnButton_BuildGuild))

VtUIWindowGuildBuildPopup::VtUIWindowGuildBuildPopup()
    : PriceValue(GuildTerms::FoundingPrice), PriceType(Ref_PriceType::GOLD) {}

void VtUIWindowGuildBuildPopup::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetLabelText(m_PriceLabel.Get(), Format("{0:N0}", PriceValue));
    draft.Open(m_NameInput.Get(), {.purpose = "name"});
    // Called by hand once, so that the button fits the text with which the popup opens.
    OnChange_Input();
}

void VtUIWindowGuildBuildPopup::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (m_NameInput) m_NameInput->Select(true);
}

void VtUIWindowGuildBuildPopup::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The question calls back into this popup, so it must not stay open after it.
    if (m_msgBox) m_msgBox->CloseMsgBox();
}

void VtUIWindowGuildBuildPopup::OnChange_Input() {
    if (!m_NameInput || !m_BuildButton) return;
    // Length is counted in UTF-16 units, not bytes: "é" counts as 1, although it takes two bytes
    // in UTF-8, and an emoji outside the basic plane counts as 2.
    const size_t length = Utf16Length(m_NameInput->GetValue());
    m_BuildButton->SetUsable(length >= GuildTerms::ShortestName && length <= GuildTerms::LongestName);
}

void VtUIWindowGuildBuildPopup::OnButton_BuildGuild() {
    // Stored apart from the input, so the request carries the very name that the question showed.
    m_guildName = m_NameInput ? m_NameInput->GetValue() : std::string();
    // A space anywhere is refused, not only at the ends: "Red Fox" gets this message.
    if (m_guildName.empty() || m_guildName.find(' ') != std::string::npos)
        m_msgBox = VtString::MsgBox(Ref_MessageBox::Input_GuildName_Failed_Blank);
    else if (VtUtil::HasOnlyNameLetters(m_guildName) && Utf16Length(m_guildName) >= GuildTerms::ShortestName)
        m_msgBox = VtString::MsgBox(Ref_MessageBox::Input_GuildName_Confirm,
                                    {this, &VtUIWindowGuildBuildPopup::ConfirmBuildGuild}, m_guildName);
    else
        m_msgBox = VtString::MsgBox(Ref_MessageBox::Input_GuildName_Failed_Letter);
}

void VtUIWindowGuildBuildPopup::ConfirmBuildGuild(VtUIMessageBox*, Type_MessageBoxResult answer) {
    // An answer other than yes, or a balance that doesn't cover the price, ends here without a
    // request.
    if (answer == Type_MessageBoxResult::OkYes && VtUtil::CheckBalance(PriceType, PriceValue))
        VtTask::Request(VtRequest::_CreateGuild(m_guildName, PriceType));
}
