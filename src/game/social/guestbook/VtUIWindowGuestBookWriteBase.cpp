/*
 * Holds what the two guest book writing windows share: the input, its draft, the toggle and the
 * closing of the window. Open has to come first, since it sets the type, the target and the draft
 * that the other functions rely on. OnChangeInput then keeps the remaining count and the send
 * button in step with the draft. A derived class gets its text from GetReady, sends it, and passes
 * the server's reply to Finish.
 */
#include "game/social/guestbook/VtUIWindowGuestBookWriteBase.h"

#include "core/settings/VtServerConstants.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuestBookWriteBase, VtUIWindow, FIELD(Input_Message), FIELD(Button_Send), FIELD(Toggle_Kind),
         FIELD(Toggle_Locked))
HANDLERS(VtUIWindowGuestBookWriteBase, HANDLER(OnChangeInput), HANDLER(OnClose), HANDLER(OnClickToggle))

void VtUIWindowGuestBookWriteBase::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuestBookWrite::Get());
}

void VtUIWindowGuestBookWriteBase::Open(const Task& task, std::string title) {
    editType = task.type;
    target = task.purpose;
    CDGuestBookWrite::Get()->SetTitleText(std::move(title));
    ShowWindow();
    // The number of the type goes in front of the id, so that different tasks on one entry have
    // different purposes. For an entry with the id 57, answering gives "257" and changing the
    // entry gives "357".
    draft.Open(Input_Message.Get(), {.purpose = std::to_string(int(editType)) + task.purpose,
                                     .initial = task.words,
                                     .limit = VtServerConstants::Get().GUESTBOOK_BODY_TEXT_MAX()});
    const bool isAnswer = editType == GuestBookEditType::COMMENT || editType == GuestBookEditType::MODIFY_COMMENT;
    if (Input_Message)
        Input_Message->SetPlaceholder(isAnswer ? VtString::Get(Ref_GameString::Guestbook_Reply_Default)
                                               : VtString::Get(Ref_UIString::Dsc_Guestbook_Hint));
    VtUtil::SetActive(Toggle_Kind.Get(), task.hasToggle);
    // The toggle is free for a new entry and covered for an existing one, whose kind is fixed.
    VtUtil::SetActive(Toggle_Locked.Get(), task.hasToggle && editType == GuestBookEditType::MODIFY);
    // This is set for tasks without a toggle too, so IsToggleOn doesn't return what was left from
    // the previous task.
    if (Toggle_Kind) Toggle_Kind->Set(task.isOn, false);
    // Brings the count and the send button in line with the initial text. A new, blank text starts
    // with the button disabled.
    OnChangeInput();
    if (Input_Message) Input_Message->Select(true);
}

void VtUIWindowGuestBookWriteBase::OnChangeInput() {
    CDGuestBookWrite::Get()->SetRemainText(draft.CountLeft());
    VtUtil::SetEnable(Button_Send.Get(), !draft.IsBlank());
    EventExecuteUpdateInfo();
}

void VtUIWindowGuestBookWriteBase::OnClose() {
    // Blank or unchanged words are no loss, so the window closes without a question.
    if (draft.IsBlank() || !draft.IsChanged()) return CloseWindow();
    const bool isModify = editType == GuestBookEditType::MODIFY || editType == GuestBookEditType::MODIFY_COMMENT;
    const auto giveUp = [this] {
        // The draft is discarded only after the player has agreed. Otherwise the window stays open
        // with the words in it.
        draft.Discard();
        CloseWindow();
    };
    VtString::MsgBox(isModify ? Ref_MessageBox::Guestbook_Modify_Ask : Ref_MessageBox::Guestbook_Close_Ask,
                     OnOkYes(this, giveUp));
}

void VtUIWindowGuestBookWriteBase::OnClickToggle() { VtString::MsgBox(Ref_MessageBox::Guestbook_Modify_Type); }

bool VtUIWindowGuestBookWriteBase::IsToggleOn() const { return Toggle_Kind && Toggle_Kind->GetValue(); }

std::optional<GuestBookJson> VtUIWindowGuestBookWriteBase::GetReady() {
    // Signing needs the player's data, so without it there is no text to send, whatever was typed.
    const CDUser* me = CDUser::Mine();
    const std::optional<std::string> words = me ? draft.GetReady() : std::nullopt;
    return words ? std::optional(SignGuestBookText(*me, *words)) : std::nullopt;
}

void VtUIWindowGuestBookWriteBase::Finish(bool isDone, const Box<GuestBook>& entry, Ref_MessageBox failure,
                                          void (VtUIWindowGuestBookMain::*show)(const GuestBook&)) {
    VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown();
    VtString::MsgBox(isDone ? Ref_MessageBox::Guestbook_Write_Success : failure);
    // After a failure the draft is neither finished nor discarded here, although the window
    // closes.
    if (isDone) draft.Finish();
    // With the changed entry at hand, only that entry is updated. After a failure, or a success
    // without an entry, the book is loaded again.
    if (book && isDone && entry)
        (book->*show)(*entry);
    else if (book)
        book->OnRefresh();
    CloseWindow();
}

void VtUIWindowGuestBookWriteBase::OnModifyGuestbookComplete(int32_t errCode, const Box<GuestBook>& entry) {
    Finish(errCode == 0, entry, Ref_MessageBox::Guestbook_Modify_Fail, &VtUIWindowGuestBookMain::ModifyGuestbook);
}
