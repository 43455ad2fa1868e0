/*
 * Shows one player's guest book, with the pinned notice as the head of a paged list of entries.
 * OnShowAfter settles whose book it is, and OnRefresh then connects the list to that host and
 * requests the notice and the first page. SetGuestBookNotice and SetGuestBookDatas take in what
 * was loaded, and later writes, changes and removals edit the same rows by entry id. currnetNotice
 * mirrors the head, and UpdateButtons has to follow changes to the rows or the notice.
 * VtGuestBookBtnCtrl starts one of two UI modes for the player's own book or the visited host's.
 */
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtNGWordMgr.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "game/field/objects/ObjectManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/social/guestbook/VtUILayoutGuestBookSlot.h"
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuestBookMain, VtUIWindow, FIELD(GuestBookScrollView), FIELD(Widget_Alarm), FIELD(Sprite_Empty),
         FIELD(Button_Refresh), FIELD(Button_Remove))
HANDLERS(VtUIWindowGuestBookMain, HANDLER(OnRefresh), HANDLER(OnClick_Write), HANDLER(OnClick_RemoveAll),
         HANDLER(OnClick_Close))
DESCRIBE_EMPTY(VtGuestBookBtnCtrl, ContextHolder)
HANDLERS(VtGuestBookBtnCtrl, HANDLER(OnClickMyGuestBook), HANDLER(OnClickVisitFriend))

namespace {

bool IsVillager(const Text& playerId) { return playerId.starts_with("npc"); }

// The row's id is the entry's id, by which GetGuestBookData, ModifyGuestbook and RemoveLayoutItem
// find it again.
PagedList::Row ToRow(std::shared_ptr<GuestBookSlotData> data) {
    const Type& cell = data->mGuestBook->type == GuestBook::Type::NOTICE ? VtUILayoutGuestBookNoticeSlot::type
                                                                         : VtUILayoutGuestBookSlot::type;
    // Bound before data is moved away. The reference stays valid, because the row then holds the
    // same data object.
    const Text& id = data->mGuestBook->guestBookId;
    return {&cell, std::move(data), id};
}

void Open(eVtUIMode mode, eSummaryLog action) {
    VtPlatformMgr::Write_SummaryLog(action);
    VtUIMode::Begin(mode, VtUIMode::useWindowTask);
}

}  // namespace

void VtUIWindowGuestBookMain::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDGuestBook::Get());
}

void VtUIWindowGuestBookMain::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDGuestBook::Get());  // after a new login, Get() returns another object
    // A host set by ChangeGuestBook counts for one opening. The exchange clears the flag, so the
    // next opening falls back to the visited host or the player.
    if (!std::exchange(isHostGiven, false)) {
        const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
        hostId = isVisit ? VtGlobalUserMgr::Get()->FriendData()->Friend_UserId() : MyId();
    }
    OnRefresh();
}

void VtUIWindowGuestBookMain::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    entries.Restart();
    currnetNotice.reset();
    CDGuestBook::Get()->SetIsShowRefesh(false);
}

// An empty hostId is nobody's book, even if MyId is empty as well.
bool VtUIWindowGuestBookMain::IsMyGuestBook() const { return !hostId.empty() && hostId == MyId(); }

// With the window closed, the id waits for OnShowAfter, which loads the book. With it open, the
// book is loaded at once.
void VtUIWindowGuestBookMain::ChangeGuestBook(const Text& playerId) {
    hostId = playerId;
    isHostGiven = !IsShowWindow();
    if (!isHostGiven) OnRefresh();
}

// Loads the book again. If the book is the player's own, also resets the number of unread entries.
void VtUIWindowGuestBookMain::OnRefresh() {
    currnetNotice.reset();
    // A villager's book has only one page. This limit keeps the list from asking for a second page.
    const size_t fullPage = IsVillager(hostId) ? std::numeric_limits<size_t>::max() : 1;
    // The host is copied into the loader, so further pages are requested for the book that the
    // list was connected to. That is why a change of host needs a new Connect.
    entries.Connect(GuestBookScrollView.Get(),
                    [host = hostId](ListPage page) {
                        VtTask::Request(VtRequest::GetGuestBook(host, page), VtTask::ALLOW_SAME_NAME);
                    },
                    {.fullPage = fullPage});
    entries.Restart();
    SetRefreshButton(false);
    UpdateButtons();
    // Without a server, an empty page takes the place of the reply, and the same code then updates
    // the buttons and the empty sign.
    if (!IsLive()) return SetGuestBookDatas(entries.Expect(), {});
    VtTask::Request(VtRequest::GetGuestBookNotice(hostId), VtTask::ALLOW_SAME_NAME);
    entries.Show(false);
    if (IsMyGuestBook()) {
        // Resets the unread entries but keeps the known number of notices, which is requested anew
        // below.
        CDGuestBook::Get()->SetUnreadCounts(0, CDGuestBook::Get()->NoticeCount());
        VtTask::Request(VtRequest::GetGuestBook_ActivityCount(), VtTask::ALLOW_SAME_NAME);
    }
}

// Drops a reply for a book that is no longer the one shown.
void VtUIWindowGuestBookMain::SetGuestBookNotice(const Text& host, const Box<GuestBook>& notice) {
    if (host == hostId && IsShowWindow()) ShowNotice(notice ? std::optional(*notice) : std::nullopt);
}

void VtUIWindowGuestBookMain::ShowNotice(std::optional<GuestBook> notice) {
    // A notice that Make can't turn into a row counts as none. data is made first, because notice
    // is moved from below.
    const auto data = notice ? GuestBookSlotData::Make(*notice) : nullptr;
    const bool hadNotice = currnetNotice.has_value();
    currnetNotice = data ? std::move(notice) : std::nullopt;
    if (data)
        entries.SetHead({ToRow(data)});
    else if (hadNotice)
        entries.SetHead({});
    UpdateButtons();
}

void VtUIWindowGuestBookMain::SetGuestBookDatas(const ListPage& page, const List<GuestBook>& received) {
    List<GuestBook> sorted = received;
    // Sorted by the time of writing, so a changed entry keeps its place.
    std::ranges::stable_sort(sorted, std::greater(), &GuestBook::regTime);
    std::vector<PagedList::Row> rows;
    for (const GuestBook& entry : sorted) {
        if (entry.type == GuestBook::Type::NOTICE || VtUtil::IsBlockOrBlocker(entry.guestId)) continue;
        // In a villager's book, players can't see each other's secret entries.
        if (IsVillager(hostId) && entry.type == GuestBook::Type::PRIVATE && entry.guestId != MyId()) continue;
        if (auto data = GuestBookSlotData::Make(entry)) rows.push_back(ToRow(std::move(data)));
    }
    // The count covers the skipped entries too. If 20 arrive and all are skipped, the list gets no
    // rows but doesn't take the page for the end of the book.
    entries.AddPage(page, std::move(rows), received.size());
    UpdateButtons();
}

// The pointer belongs to the row's data; don't keep it past a change to the list.
const GuestBook* VtUIWindowGuestBookMain::GetGuestBookData(std::string_view guestBookId) const {
    const PagedList::Row* row = entries.Find(guestBookId);
    const auto* data = row ? dynamic_cast<const GuestBookSlotData*>(row->data.get()) : nullptr;
    return data ? data->mGuestBook.get() : nullptr;
}

void VtUIWindowGuestBookMain::AddOneGuestBookData(const GuestBook& entry) {
    if (!IsShowWindow() || entry.hostId != hostId) return;
    if (entry.type == GuestBook::Type::NOTICE) {
        ShowNotice(entry);
    } else if (auto data = GuestBookSlotData::Make(entry)) {
        // Goes first as the newest, which OnClick_RemoveAll relies on when it takes the front row.
        entries.AddFirst(ToRow(std::move(data)));
        UpdateButtons();
    }
    if (GuestBookScrollView) GuestBookScrollView->SetShowPosition({}, {}, true, true);
}

// The current notice goes through ShowNotice, which keeps currnetNotice in step with the head. If
// Make fails for an entry, the old row stays.
void VtUIWindowGuestBookMain::ModifyGuestbook(const GuestBook& entry) {
    if (entry.type == GuestBook::Type::NOTICE && currnetNotice && currnetNotice->guestBookId == entry.guestBookId)
        ShowNotice(entry);
    else if (auto data = GuestBookSlotData::Make(entry))
        entries.Change(entry.guestBookId, std::move(data));
}

void VtUIWindowGuestBookMain::OnSubmitComment(const std::string& words) {
    const CDUser* me = CDUser::Mine();
    VtNGWordMgr* banned = VtNGWordMgr::Get();
    if (!me || !IsLive() || commentTarget.empty() || words.empty() || (banned && banned->IsContainNGWord(words)))
        return;
    VtTask::Request(VtRequest::GetGuestBook_Comment_Write(commentTarget, SignGuestBookText(*me, words)));
}

// Takes just the answer and its time from entry and the rest from the listed copy, so a nearly
// empty entry will do.
void VtUIWindowGuestBookMain::AddGuestBookComment(const GuestBook& entry) {
    if (commentTarget == entry.guestBookId) commentTarget = "";
    const GuestBook* listed = GetGuestBookData(entry.guestBookId);
    if (!listed) return;
    GuestBook answered = *listed;
    answered.comment = entry.comment;
    answered.commentTime = entry.commentTime;
    ModifyGuestbook(answered);
}

// Removing an answer works like writing an empty one: nothing but the id is set in bare.
void VtUIWindowGuestBookMain::RemoveComment(const Text& guestBookId) {
    GuestBook bare;
    bare.guestBookId = guestBookId;
    AddGuestBookComment(bare);
}

void VtUIWindowGuestBookMain::RemoveLayoutItem(const GuestBook& entry) {
    // The notice is held as the head, so ShowNotice removes it, which also resets currnetNotice.
    if (currnetNotice && currnetNotice->guestBookId == entry.guestBookId) return ShowNotice(std::nullopt);
    entries.Remove(entry.guestBookId);
    UpdateButtons();
}

void VtUIWindowGuestBookMain::SetRefreshButton(bool isShow) {
    VtUtil::SetActive(Button_Refresh.Get(), isShow && IsMyGuestBook());
    EventExecuteUpdateInfo();
}

void VtUIWindowGuestBookMain::UpdateButtons() {
    VtUtil::SetActive(Widget_Alarm.Get(), IsMyGuestBook());
    VtUtil::SetActive(Button_Remove.Get(), IsMyGuestBook() && !entries.GetRows().empty());
    // A book with a notice but no entries doesn't count as empty.
    VtUtil::SetActive(Sprite_Empty.Get(), entries.IsEmpty() && !HasNotice());
    EventExecuteUpdateInfo();
}

void VtUIWindowGuestBookMain::OnClick_Write() {
    if (!RequireServer()) return;
    if (IsMyGuestBook()) {
        if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite()) window->InitMine();
    } else if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite()) {
        // Empty arguments stand for the visited host.
        window->InitByFriendId("", "");
    }
}

// Removes the newest entry in the list and all older ones. Keeps entries that have arrived since the list was loaded.
void VtUIWindowGuestBookMain::OnClick_RemoveAll() {
    if (entries.GetRows().empty()) return;
    // The id is copied when the question is asked, so a list that reloads meanwhile doesn't change
    // what is removed.
    const auto removeAll = [newest = Text(entries.GetRows().front().id)] {
        VtTask::Request(VtRequest::SetGuestBook_RemoveAll(newest));
    };
    VtString::MsgBox(Ref_MessageBox::Guestbook_DeleteAll_Ask, OnOkYes(this, removeAll));
}

// Ending the guest book's mode also closes the window.
void VtUIWindowGuestBookMain::OnClick_Close() {
    // The window can also be open outside both modes; then there is no mode of its own to end.
    const eVtUIMode mode = VtUIMode::Current();
    if (mode == eVtUIMode::Guestbook || mode == eVtUIMode::Friend_Guestbook)
        VtUIMode::End(mode, VtUIMode::useWindowTask);
    else
        CloseWindow();
}

void VtUIWindowGuestBookMain::OnResRemoveAll() {
    // A closed window needs no reload, as OnShowAfter loads the book again. The message below
    // comes in either case.
    if (IsShowWindow()) OnRefresh();
    VtString::MsgBox(Ref_MessageBox::Guestbook_DeleteAllFinish);
}

void VtGuestBookBtnCtrl::OnEnabled() {
    ContextHolder::OnEnabled();
    SetContext(CDGuestBook::Get());
}

void VtGuestBookBtnCtrl::OnClickMyGuestBook() { Open(eVtUIMode::Guestbook, eSummaryLog::socialAction_clickGuestBook); }

// Opens the visited host's book. The server doesn't show the book of a host whom the player blocks.
void VtGuestBookBtnCtrl::OnClickVisitFriend() {
    // Checked before Open, so neither the log entry nor the mode starts for a blocked host.
    if (CDFriend::Get()->IsBlockNimboFriend(VtGlobalUserMgr::Get()->FriendData()->Friend_UserId()))
        return VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Block_User_Visit_Failed);
    Open(eVtUIMode::Friend_Guestbook, eSummaryLog::visitAction_openGuestBook);
}
