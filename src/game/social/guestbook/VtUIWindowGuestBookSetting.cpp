/*
 * Runs the menu for one text in a guest book. Init keeps a copy of the entry together with the
 * kind of text and the buttons to show, and the click handlers work on that copy. Reporting and
 * deleting ask the player first and send the request only from the answer's callback, while
 * editing hands the copy to a writing window and closes the menu. The OnRes functions bring the
 * windows that are shown up to date, and close the menu if it still concerns the same entry.
 */
#include "game/social/guestbook/VtUIWindowGuestBookSetting.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuestBookSetting, VtUIWindow, FIELD(Button_Report), FIELD(Button_Delete), FIELD(Button_Edit))
HANDLERS(VtUIWindowGuestBookSetting, HANDLER(OnClick_Report), HANDLER(OnClick_Delete), HANDLER(OnClickEdit))

void VtUIWindowGuestBookSetting::Init(const GuestBook& entry, GuestBookSettingType type, GuestBookMenu wanted) {
    currentBookData = entry;
    settingType = type;
    menu = wanted;
    VtUtil::SetActive(Button_Report.Get(), menu.showReport);
    VtUtil::SetActive(Button_Delete.Get(), menu.showDelete);
    VtUtil::SetActive(Button_Edit.Get(), menu.showEdit);
    ShowWindow();
    EventExecuteUpdateInfo();
}

void VtUIWindowGuestBookSetting::OnClick_Report() {
    // The callback holds its own copy of the entry, so the report concerns the text that the
    // player was asked about, even if Init has given the menu another one since.
    VtString::MsgBox(Ref_MessageBox::Guestbook_Report_Ask,
                     OnOkYes(this, [entry = currentBookData] { VtTask::Request(VtRequest::ReportGuestBook(entry)); }));
}

void VtUIWindowGuestBookSetting::OnClick_Delete() {
    // An answer is addressed by the id of the entry it belongs to. This case has to return before
    // the code below, whose request would remove the whole entry.
    if (settingType == GuestBookSettingType::Comment) {
        const auto remove = [id = currentBookData.guestBookId] {
            VtTask::Request(VtRequest::GetGuestBook_Comment_Remove(id));
        };
        return void(VtString::MsgBox(Ref_MessageBox::Guestbook_Delete_Reply_Ask, OnOkYes(this, remove)));
    }
    const auto remove = [entry = currentBookData] { VtTask::Request(VtRequest::GetGuestBook_Remove(entry)); };
    // An entry with an answer differs only in the question, which mentions the answer. The request
    // is the same.
    VtString::MsgBox(settingType == GuestBookSettingType::Normal_With_Comment
                         ? Ref_MessageBox::Guestbook_Delete_Include_Reply_Ask
                         : Ref_MessageBox::Guestbook_Delete_Ask,
                     OnOkYes(this, remove));
}

void VtUIWindowGuestBookSetting::OnClickEdit() {
    if (menu.isOpenByFriendHome) {
        if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite())
            window->InitModify(currentBookData);
    } else if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite()) {
        window->InitModify(currentBookData, settingType);
    }
    CloseWindow();
}

void VtUIWindowGuestBookSetting::OnResReport(const GuestBook& entry) {
    VtString::MsgBox(Ref_MessageBox::Guestbook_Report_Del_Confirm);
    RemoveRow(entry);
}

void VtUIWindowGuestBookSetting::OnResDelete(const GuestBook& entry) {
    VtString::MsgBox(Ref_MessageBox::Guestbook_Delete_Confirm);
    RemoveRow(entry);
}

void VtUIWindowGuestBookSetting::RemoveRow(const GuestBook& entry) {
    VtUIWindowGuestBookActivity* activity = VtUIMode::WindowGuestBookActivity().IfShown();
    // The activity window is updated only if the menu was opened from it, but the book loses the
    // row whenever it is shown.
    if (menu.isOpenByActivity && activity) activity->ShowList();
    if (VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown()) book->RemoveLayoutItem(entry);
    // The player may have opened the menu for another entry before the reply came. The ids then
    // differ and the menu stays open.
    if (IsShowWindow() && currentBookData.guestBookId == entry.guestBookId) CloseWindow();
}

void VtUIWindowGuestBookSetting::OnResDeleteComment(const Text& guestBookId) {
    // Only the answer goes and the entry stays in the book, so this doesn't use RemoveRow.
    if (VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown()) book->RemoveComment(guestBookId);
    if (IsShowWindow() && currentBookData.guestBookId == guestBookId) CloseWindow();
}
