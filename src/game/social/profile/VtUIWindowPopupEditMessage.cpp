/*
 * Runs one editor for two kinds of text. The ShowPopup methods record which kind is wanted before
 * they open the window, and the title, return key, line count, length limit, saved text and
 * request then all depend on m_isToday. The text being edited is held by draft, which OnShowAfter
 * opens and which the typing, sending and closing handlers consult.
 */
#include "game/social/profile/VtUIWindowPopupEditMessage.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowPopupEditMessage, VtUIWindow, FIELD(m_Input), FIELD(m_MessageLengthLabel), FIELD(m_Title),
         FIELD(m_ReturnKeyToday), FIELD(m_ReturnKeyGreeting), FIELD(m_MaxLineToday), FIELD(m_MaxLineGreeting))
HANDLERS(VtUIWindowPopupEditMessage, HANDLER(OnChange_EditMessage), HANDLER(OnButton_EditMessage),
         HANDLER(OnButton_Close))

namespace {

constexpr int32_t LongestGreeting = 30;

// Types other than the two tested here share the general title, which the message of the day uses
// too.
Ref_GameString TitleOf(Type_FriendScriptType type) {
    return type == Type_FriendScriptType::FSGETHEART  ? Ref_GameString::Title_Greeting_Heart
           : type == Type_FriendScriptType::FSEATFOOD ? Ref_GameString::Title_Greeting_Eat
                                                      : Ref_GameString::Title_Greeting;
}

}  // namespace

void VtUIWindowPopupEditMessage::ShowPopupEditTodayMessage() {
    // m_type and m_param may keep values from an earlier greeting. They aren't read while
    // m_isToday is true.
    m_isToday = true;
    ShowWindow();
}

void VtUIWindowPopupEditMessage::ShowPopupEditGreetingMessage(Type_FriendScriptType type, int32_t param) {
    m_isToday = false;
    m_type = type;
    m_param = param;
    ShowWindow();
}

void VtUIWindowPopupEditMessage::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetLabelText(m_Title.Get(), VtString::Get(m_isToday ? Ref_GameString::Title_Greeting : TitleOf(m_type)));
    if (!m_Input) return;
    // Set at every showing, because the settings for the other kind of text may remain from the
    // last use.
    m_Input->onReturnKey = m_isToday ? m_ReturnKeyToday : m_ReturnKeyGreeting;
    if (m_Input->label) m_Input->label->SetMaxLines(m_isToday ? m_MaxLineToday : m_MaxLineGreeting);
}

void VtUIWindowPopupEditMessage::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    const int32_t limit = m_isToday ? VtServerConstants::Get().USER_GREETING_TEXT_MAX() : LongestGreeting;
    draft.Open(m_Input.Get(), {.initial = GetSavedText(), .limit = limit, .oneParagraph = true});
    if (m_Input) m_Input->Select(true);
    // Called by hand so that the counter is right before the first keystroke.
    OnChange_EditMessage();
}

// The text with which editing begins. A player without a message gets a suggestion.
std::string VtUIWindowPopupEditMessage::GetSavedText() const {
    const CDUser* me = CDUser::Mine();
    if (!me) return {};
    if (!m_isToday) return me->Greeting->GetGreetingMessage(m_type, m_param);
    const Text& message = me->Profile->TodayMessage();
    return message.empty() ? VtString::Get(Ref_UIString::Dsc_today_message) : message;
}

void VtUIWindowPopupEditMessage::OnChange_EditMessage() {
    draft.OnChange();
    VtUtil::SetLabelText(m_MessageLengthLabel.Get(), std::to_string(draft.CountLeft()));
}

void VtUIWindowPopupEditMessage::OnButton_EditMessage() {
    // A blank draft goes out as an empty text. Otherwise no value from GetReady means that nothing
    // is sent.
    const std::optional<std::string> words = draft.IsBlank() ? "" : draft.GetReady();
    if (!words) return;
    // m_param counts from 0 but the request counts from 1, so the third greeting, index 2, is sent
    // as 3.
    VtTask::Request(m_isToday ? VtRequest::_Edit_TodayMessage(*words)
                              : VtRequest::_Greeting_SetMessage(m_type, m_param + 1, *words));
}

void VtUIWindowPopupEditMessage::OnButton_Close() {
    // An unchanged draft closes without a question.
    if (!draft.IsChanged()) return CloseWindow();
    VtString::MsgBox(Ref_MessageBox::Greeting_Close_Ask, OnOkYes(this, [this] { CloseWindow(); }));
}
