/*
 * Edits the message in a TextDraft that the window's handlers share. OnShowAfter opens the draft
 * on the input box, OnChange_EditMessage keeps it and the counter up to date, and the buttons ask
 * it what to send or whether closing would lose changes.
 */
#include "game/guild/office/VtUIWindowPopupGuildmessage.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIInput.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowPopupGuildmessage, VtUIWindow, FIELD(m_Input), FIELD(m_MessageLengthLabel))
HANDLERS(VtUIWindowPopupGuildmessage, HANDLER(OnChange_EditMessage), HANDLER(OnButton_EditMessage),
         HANDLER(OnButton_Close))

// If the guild has no message yet, the input box opens with a suggestion.
void VtUIWindowPopupGuildmessage::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    const Text& message = CDGuildOffince::Get()->GuildDesc();
    draft.Open(m_Input.Get(),
               {.initial = message.empty() ? VtString::Get(Ref_UIString::Dsc_today_message) : std::string(message),
                .limit = VtServerConstants::Get().GUILD_REVIEW_MAX_LENGTH()});
    if (m_Input) m_Input->Select(true);
    // Called by hand so that the counter is right before the player types anything.
    OnChange_EditMessage();
}

void VtUIWindowPopupGuildmessage::OnChange_EditMessage() {
    draft.OnChange();
    VtUtil::SetLabelText(m_MessageLengthLabel.Get(), std::to_string(draft.CountLeft()));
}

void VtUIWindowPopupGuildmessage::OnButton_EditMessage() {
    // A blank draft is sent as an empty message, so it's tested before GetReady. If GetReady gives
    // no text, nothing is sent and the window stays open.
    const std::optional<std::string> words = draft.IsBlank() ? "" : draft.GetReady();
    if (words) VtTask::Request(VtRequest::_Edit_GuildMessage(*words));
}

void VtUIWindowPopupGuildmessage::OnButton_Close() {
    if (!draft.IsChanged()) return CloseWindow();
    VtString::MsgBox(Ref_MessageBox::Greeting_Close_Ask, OnOkYes(this, [this] { CloseWindow(); }));
}
