/*
 * Shows notices page by page and, in the same window, the entry that a notice is about; SubState
 * switches between the two views. The paged list asks for pages through the loader set in
 * OnAwakeUI, and SetPlayerNotices sorts, filters and adds what came. OpenNotice marks a notice as
 * read and then requests the entry or goes to the follower, depending on the type.
 * ShowOneGuestBookDetail fills the second view.
 */
#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/server/IsLive.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/social/guestbook/VtUILayoutGuestBookSlot.h"
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/timeline/notices/VtUILayoutTimelinePlayerNoticeSlot.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuestBookActivity, VtUIWindow, FIELD(LayoutScrollView), FIELD(GuestBookScrollView),
         FIELD(Sprite_Empty), FIELD(Sprite_Empty_Detail), FIELD(SubState))
HANDLERS(VtUIWindowGuestBookActivity, HANDLER(ShowList))

namespace {

using enum PlayerNotice::NoticeType;

// Whether the window lists a notice. It lists answers, new followers and news of guilds, but no likes.
bool IsListed(const PlayerNotice& notice) {
    // The test with >= relies on the order of the enum: a type added after COMMENT_REPLY is listed
    // too, while one placed before it is not, apart from COMMENT.
    return notice.noticeGroup == PlayerNotice::NoticeGroup::GUEST_BOOK &&
           notice.noticeState != PlayerNotice::NoticeState::DELETED &&
           (notice.noticeType == COMMENT || notice.noticeType >= COMMENT_REPLY) &&
           !VtUtil::IsBlockOrBlocker(notice.noticePlayerId);
}

}  // namespace

void VtUIWindowGuestBookActivity::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    notices.Connect(LayoutScrollView.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::GetGuestBookActivity(page), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowGuestBookActivity::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Set at each showing and not just once, since a new login replaces the object that Get
    // returns.
    SetContext(CDGuestBook::Get());
    init();
}

void VtUIWindowGuestBookActivity::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    notices.Restart();
    if (GuestBookScrollView) GuestBookScrollView->ClearLayout();
}

void VtUIWindowGuestBookActivity::init() {
    ShowList();
    notices.Restart();
    // Without a server no page will arrive, so the empty sign shows at once. With one it stays
    // hidden until SetPlayerNotices knows whether anything is listed.
    VtUtil::SetActive(Sprite_Empty.Get(), !IsLive());
    if (IsLive()) notices.Show(false);
}

void VtUIWindowGuestBookActivity::SetPlayerNotices(const ListPage& page, const List<PlayerNotice>& received) {
    List<PlayerNotice> sorted = received;
    // The latest change comes first; notices with equal times keep the order in which they were
    // received.
    std::ranges::stable_sort(sorted, std::greater(), &PlayerNotice::modTime);
    std::vector<PagedList::Row> rows;
    for (const PlayerNotice& notice : sorted)
        if (IsListed(notice))
            rows.push_back({&VtUILayoutTimelinePlayerNoticeSlot::type,
                            std::make_shared<VtUILayoutTimelinePlayerNoticeSlot::SlotData>(notice),
                            std::to_string(notice.noticeSeq)});
    // The count includes notices that were filtered out: if 20 arrive and 5 are listed, the list
    // still learns that 20 were received.
    notices.AddPage(page, std::move(rows), received.size());
    VtUtil::SetActive(Sprite_Empty.Get(), notices.IsEmpty());
}

void VtUIWindowGuestBookActivity::OpenNotice(const PlayerNotice& notice) {
    // Sent for every type, including those that have no branch below.
    VtTask::Request(VtRequest::_Guestbook_ReadPlayerNotice(notice.noticeSeq), VtTask::ALLOW_SAME_NAME);
    if (notice.noticeType == COMMENT || notice.noticeType == COMMENT_REPLY) {
        CDGuestBook::Get()->SetActivityTitle(
            VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Guestbook_Other), notice.noticePlayerNickname));
        VtTask::Request(VtRequest::GetGuestBookInfo(notice.contentId, notice.noticePlayerNickname),
                        VtTask::ALLOW_SAME_NAME);
    } else if (notice.noticeType == ADD_FOLLOWER) {
        CloseWindow();
        const VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown();
        if (book && book->HostId() == notice.noticePlayerId) {  // the follower's guest book is already open
            if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite())
                window->InitByFriendId(notice.noticePlayerId, notice.noticePlayerNickname);
            // Leaves before the code below ends the guest book's mode, which would close the book.
            return;
        }
        VtUIMode::End(eVtUIMode::Guestbook, VtUIMode::useWindowTask);
        if (IsLive()) VtRequest::UserVisit(notice.noticePlayerId);
    }
}

void VtUIWindowGuestBookActivity::ShowOneGuestBookDetail(const Box<GuestBook>& entry, const Text& hostName) {
    // The reply may come after the window was closed, and is then dropped.
    if (!IsShowWindow() || !GuestBookScrollView) return;
    // data is null both when there is no entry and when Make can't build a row from it; either way
    // the empty sign shows.
    const auto data = entry ? GuestBookSlotData::Make(*entry, true, hostName) : nullptr;
    VtUtil::SetActive(Sprite_Empty_Detail.Get(), !data);
    GuestBookScrollView->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
    if (data) GuestBookScrollView->AddItem<VtUILayoutGuestBookSlot>(data);
    GuestBookScrollView->EndLayoutScroll();
    if (SubState) SubState->SetState(eVtUISubState::Guestbook_Activity_show);
    GuestBookScrollView->RefreshScrollView(true);
}

void VtUIWindowGuestBookActivity::ShowList() {
    if (SubState) SubState->SetState(eVtUISubState::Window_Show);
}
