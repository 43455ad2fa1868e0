/*
 * Prepares the writing window for the player's own guest book and turns the finished text into a
 * request. Each Init function passes Open a type and, except for a new entry, the id of the entry
 * concerned. OnSubmit reads them back through EditType and Target to choose the request. The
 * replies arrive in the Complete functions, which tell Finish which message fits a failure and
 * which function of the book window shows the result.
 */
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/guestbook/VtUIWindowGuestBookSetting.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGuestBookWrite, VtUIWindowGuestBookWriteBase)
HANDLERS(VtUIWindowGuestBookWrite, HANDLER(OnSubmit))

using Edit = GuestBookEditType;

void VtUIWindowGuestBookWrite::InitMine() {
    Open({.type = Edit::WRITE, .hasToggle = true}, VtString::Get(Ref_GameString::Title_Guestbook_Me));
}

void VtUIWindowGuestBookWrite::InitComment(const Text& guestBookId) {
    Open({.type = Edit::COMMENT, .purpose = guestBookId}, VtString::Get(Ref_GameString::Title_Guestbook_Reply));
}

void VtUIWindowGuestBookWrite::InitModify(const GuestBook& entry, GuestBookSettingType settingType) {
    const bool isAnswer = settingType == GuestBookSettingType::Comment;
    // An entry and its answer are stored in the same GuestBook, so the kind of text decides which
    // member is read. If it can't be read, the player starts with an empty text.
    const std::optional<GuestBookWords> before = ReadGuestBookText(isAnswer ? entry.comment : entry.content);
    Open({.type = isAnswer ? Edit::MODIFY_COMMENT : Edit::MODIFY,
          .purpose = entry.guestBookId,
          .words = before ? before->words : "",
          .hasToggle = !isAnswer,
          .isOn = entry.type == GuestBook::Type::NOTICE},
         VtString::Get(Ref_GameString::Title_Guestbook_Modify));
}

void VtUIWindowGuestBookWrite::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // OnHideAfter puts the state back to Window_Show, so the two functions have to be changed
    // together.
    if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop().IfShown()) top->SetSubState(eVtUISubState::Hud_Top_Disable);
}

void VtUIWindowGuestBookWrite::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop().IfShown()) top->SetSubState(eVtUISubState::Window_Show);
}

void VtUIWindowGuestBookWrite::OnSubmit() {
    const bool isAnswer = EditType() == Edit::COMMENT || EditType() == Edit::MODIFY_COMMENT;
    if (EditType() == Edit::WRITE) {
        if (!IsToggleOn()) return DoSubmit(GuestBook::Type::GENERAL);
        // If the book isn't shown, it can't be asked about a notice, and the player gets the plain
        // question.
        const VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown();
        return void(VtString::MsgBox(book && book->HasNotice() ? Ref_MessageBox::Guestbook_Notice_Change_Ask
                                                               : Ref_MessageBox::Guestbook_Notice_Ask,
                                     OnOkYes(this, [this] { DoSubmit(GuestBook::Type::NOTICE); })));
    }
    // Only answers and changes get this far. New entries are logged in DoSubmit, so a notice that
    // the player decides against isn't logged.
    VtPlatformMgr::Write_SummaryLog(isAnswer ? eSummaryLog::guestBook_writeCommentToMyGuestBook
                                             : eSummaryLog::guestBook_writeContentToMyGuestBook);
    // Without a text to send, nothing is requested and the window stays open with the player's
    // words.
    const std::optional<GuestBookJson> text = GetReady();
    if (!text) return;
    if (EditType() == Edit::COMMENT)
        VtTask::Request(VtRequest::GetGuestBook_Comment_Write(Target(), *text));
    else if (EditType() == Edit::MODIFY_COMMENT)
        VtTask::Request(VtRequest::GetGuestBook_Comment_Modify(Target(), *text));
    else if (EditType() == Edit::MODIFY)
        VtTask::Request(VtRequest::GuestBook_Modify(Target(), *text, false));
}

void VtUIWindowGuestBookWrite::DoSubmit(GuestBook::Type type) {
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::guestBook_writeContentToMyGuestBook);
    // In the player's own book the writer is also the host, so the user id in the signed text
    // names the book as well.
    if (const std::optional<GuestBookJson> text = GetReady())
        VtTask::Request(VtRequest::GetGuestBook_Write(text->userId, *text, type));
}

void VtUIWindowGuestBookWrite::OnRegistGuestbookComplete(const Box<GuestBook>& entry) {
    // This reply has no error code and counts as a success. If it brings no entry, Finish loads
    // the book again instead of adding one.
    Finish(true, entry, Ref_MessageBox::Guestbook_Write_Failed, &VtUIWindowGuestBookMain::AddOneGuestBookData);
}

void VtUIWindowGuestBookWrite::OnRegistGuestbookCommentComplete(int32_t errCode, const Box<GuestBook>& entry) {
    Finish(errCode == 0, entry, Ref_MessageBox::Guestbook_Write_Failed, &VtUIWindowGuestBookMain::AddGuestBookComment);
}

void VtUIWindowGuestBookWrite::OnModifyGuestbookCommentComplete(int32_t errCode, const Box<GuestBook>& entry) {
    // A changed answer goes through the same function as a new one, as both arrive as the entry
    // with its current answer.
    Finish(errCode == 0, entry, Ref_MessageBox::Guestbook_Modify_Fail, &VtUIWindowGuestBookMain::AddGuestBookComment);
}
