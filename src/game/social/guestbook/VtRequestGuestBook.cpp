/*
 * Sends the guest book's requests and passes the replies to CDGuestBook or to the window
 * concerned. Each routine fills in a request and awaits it with a handler built around one of the
 * OnRes functions; values known only to the sender, such as the page or the entry, travel inside
 * that handler. Windows are looked up when the reply arrives, so a reply for a window that no
 * longer exists is dropped. Requests that can meet a deleted entry are mostly wrapped in
 * UnlessGone, which leads to ReadAgain.
 */
#include "game/social/guestbook/VtRequestGuestBook.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/JsonMapper.h"
#include "game/hud/CDLevelInfo.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/guestbook/VtUIWindowGuestBookSetting.h"
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OnSuccess;
using VtRequest::OnSuccessOr;
using VtRequest::UnlessGone;

namespace {

// Like OnSuccess, for requests about a host's guest book. LEAVED_PLAYER means that the host has deleted their account
// or has blocked the player.
template <class RES, class... Params, class... Extra>
VtNimboEvent<RES> OnBookOfHost(void (*apply)(CDUser&, const RES&, Params...), Extra... extra) {
    // The inner handler is stored in the lambda by value, because the reply arrives after this
    // function has returned. Results other than LEAVED_PLAYER go to it unchanged.
    return [handler = OnSuccess(apply, extra...)](Ref_CmdResult cmdResult, RES& res) {
        if (cmdResult != Ref_CmdResult::LEAVED_PLAYER) return handler.call(cmdResult, &res, nullptr);
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        // If the message about a blocked visit is already open, a second one about the same
        // refusal is not added.
        if (common && !common->GetMsgBox(Ref_MessageBox::Blocked_User_Visit_Failed))
            VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Visit);
        return eCommonResponse::PassThrough;
    };
}

// Called if an entry or a comment no longer exists. Loads the guest book again.
void ReadAgain() {
    // The settings window belongs to a single entry, which may be the one that is gone, so it is
    // closed before the list is loaded again.
    VtUIWindow::CloseWindow(VtUIMode::WindowGuestBookSetting().IfShown());
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain().IfShown()) window->OnRefresh();
}

void OnResGuestNotice_Nimbo(CDUser&, const GetGuestNoticeRes& res, Text hostId) {
    // The host's id comes from the request, so that the window can tell whose notice this is.
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain())
        window->SetGuestBookNotice(hostId, res.guestBook);
}

void OnResGuestBook_Nimbo(CDUser&, const GetGuestBooksRes& res, ListPage page) {
    // The page is the one that was asked for. It tells the window where these entries belong.
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain())
        window->SetGuestBookDatas(page, res.guestBooks);
}

void OnResGuestBook_UnreadCount_Nimbo(CDUser&, const GetUnreadCountRes& res) {
    // This reply covers only the articles, so the notice count is passed back in unchanged. If 2
    // articles arrive while 1 notice is known, the total is 3 for now.
    CDGuestBook::Get()->SetUnreadCounts(res.count, CDGuestBook::Get()->NoticeCount());
    // Shows the refresh button, in case the push about a new entry was lost with the connection.
    VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown();
    if (book && res.count > 0) book->SetRefreshButton(true);
    // Asks for the other half of the total. If the reply then reports 4 notices, the 2 articles
    // are kept and the total becomes 6.
    VtTask::Request(VtRequest::GetGuestBook_ActivityCount(), VtTask::ALLOW_SAME_NAME);
}

void OnResGuestBook_ActivityCount_Nimbo(CDUser&, const GetGuestBookPlayerNoticeCountRes& res) {
    // The counterpart of the function above: replaces the notices and keeps the articles.
    CDGuestBook::Get()->SetUnreadCounts(CDGuestBook::Get()->UnreadArticleCount(), res.playerNoticeCount);
}

// Once the first page is loaded, all notices count as seen. So the first page sets NoticeCount to 0.
void OnResGuestBook_Activity_Nimbo(CDUser&, const GetGuestBookPlayerNoticesRes& res, ListPage page) {
    // Later pages leave the count alone, so notices that are counted while the player scrolls stay
    // unread.
    if (page.Offset() == 0) CDGuestBook::Get()->SetUnreadCounts(CDGuestBook::Get()->UnreadArticleCount(), 0);
    if (VtUIWindowGuestBookActivity* window = VtUIMode::WindowGuestBookActivity())
        window->SetPlayerNotices(page, res.playerNotices);
}

// Nothing is left to do, because loading the first page has already set the notice count to 0. The
// function exists because OnSuccess needs one to call.
void OnRes_ReadGuestbookPlayerNotice_Nimbo(CDUser&, const ReadPlayerNoticeRes&) {}

void OnResGuestBookInfo_Nimbo(CDUser&, const GetGuestBookRes& res, Text hostName) {
    // The host's name is carried over from the request, as the window needs it next to the entry.
    if (VtUIWindowGuestBookActivity* window = VtUIMode::WindowGuestBookActivity())
        window->ShowOneGuestBookDetail(res.guestBook, hostName);
}

// Fills in the player's name, id and level if they are missing in the reply.
Box<GuestBook> Sign(const CDUser& me, Box<GuestBook> entry) {
    // A null entry is passed on as it is, so the window still learns that the request has finished
    // and must cope with null.
    if (!entry) return entry;
    if (entry->nickname.empty()) entry->nickname = me.Profile->NickName();
    if (entry->guestId.empty()) entry->guestId = me.Profile->UserID();
    // A level of 0 counts as missing, just like an empty name or id.
    if (entry->level == 0) entry->level = me.LevelInfo->UserLevel();
    return entry;
}

void OnResGuestBook_Write_Nimbo(CDUser& me, const WriteGuestBookRes& res) {
    // Used when the player wrote in their own book. Entries in another host's book go to the
    // FriendWrite window below.
    if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite())
        window->OnRegistGuestbookComplete(Sign(me, res.guestBook));
}

void OnResGuestBook_FriendWrite_Nimbo(CDUser& me, const WriteGuestBookRes& res) {
    if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite())
        window->OnRegistGuestbookComplete(Sign(me, res.guestBook));
}

void OnResGuestBook_Modify_Nimbo(CDUser& me, const ModifyGuestBookRes& res) {
    // The window gets errCode as well as the entry, so a reply that arrives here can still report
    // a problem.
    if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite())
        window->OnModifyGuestbookComplete(res.errCode, Sign(me, res.guestBook));
}

void OnResGuestBook_Modify_Friend_Nimbo(CDUser& me, const ModifyGuestBookRes& res) {
    if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite())
        window->OnModifyGuestbookComplete(res.errCode, Sign(me, res.guestBook));
}

void OnResGuestBook_Comment_Write_Nimbo(CDUser&, const WriteGuestBookCommentRes& res) {
    // The entry isn't passed through Sign as it is for written entries. Its writer is the guest,
    // so the commenting player's name must not be filled in.
    if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite())
        window->OnRegistGuestbookCommentComplete(res.errCode, res.guestBook);
}

void OnResGuestBook_Comment_Modify_Nimbo(CDUser&, const ModifyGuestBookCommentRes& res) {
    if (VtUIWindowGuestBookWrite* window = VtUIMode::WindowGuestBookWrite())
        window->OnModifyGuestbookCommentComplete(res.errCode, res.guestBook);
}

void OnResGuestBook_Remove_Nimbo(CDUser&, const RemoveGuestBookRes&, GuestBook entry) {
    // The entry is the copy that was sent along with the request, and it tells the window which
    // one to remove.
    if (VtUIWindowGuestBookSetting* window = VtUIMode::WindowGuestBookSetting()) window->OnResDelete(entry);
}

void OnResGuestBook_RemoveAll_Nimbo(CDUser&, const RemoveAllGuestBookRes&) {
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain()) window->OnResRemoveAll();
}

void OnResGuestBook__Comment_Remove_Nimbo(CDUser&, const RemoveGuestBookCommentRes&, Text guestBookId) {
    if (VtUIWindowGuestBookSetting* window = VtUIMode::WindowGuestBookSetting())
        window->OnResDeleteComment(guestBookId);
}

void OnResReportGuestBook(CDUser&, const Res_Nimbo&, GuestBook entry) {
    // Serves both ReportGuestBook and DiscardGuestBook, which is why it takes the general
    // Res_Nimbo instead of the reply type of one request.
    if (VtUIWindowGuestBookSetting* window = VtUIMode::WindowGuestBookSetting()) window->OnResReport(entry);
}

}  // namespace

Routine VtRequest::GetGuestBookNotice(Text hostId) {
    GetGuestNoticeReq req;
    req.hostId = hostId;
    co_await VtNetwork::RequestNimbo(req, OnBookOfHost(OnResGuestNotice_Nimbo, hostId));
}

Routine VtRequest::GetGuestBook(Text hostId, ListPage page) {
    // This must be a named variable. It lives until the routine ends and so covers the whole wait
    // for the reply, while a temporary would be destroyed on this line. The other routines that
    // declare one rely on the same.
    const PacketWait wait(eVtLock::CheckOnce);
    // The page builds the request from the number of entries to load, so only the host is left to
    // add.
    auto req = page.Ask<GetGuestBooksReq>(VtServerConstants::Get().GUESTBOOK_LOADING_COUNT());
    req.hostId = hostId;
    co_await VtNetwork::RequestNimbo(req, OnBookOfHost(OnResGuestBook_Nimbo, page));
}

Routine VtRequest::GetGuestBook_UnreadCount() {
    // The reply's handler goes on to request the activity count, so a caller who wants both counts
    // needs only this routine.
    co_await VtNetwork::RequestNimbo(GetUnreadCountReq(), OnSuccess(OnResGuestBook_UnreadCount_Nimbo));
}

Routine VtRequest::GetGuestBook_ActivityCount() {
    co_await VtNetwork::RequestNimbo(GetGuestBookPlayerNoticeCountReq(), OnSuccess(OnResGuestBook_ActivityCount_Nimbo));
}

Routine VtRequest::GetGuestBookActivity(ListPage page) {
    // Uses the same page size as the entries of the guest book. No host is named in this request.
    auto req = page.Ask<GetGuestBookPlayerNoticesReq>(VtServerConstants::Get().GUESTBOOK_LOADING_COUNT());
    req.beforeDays = VtServerConstants::Get().GUESTBOOK_ALARM_KEEP_TIME_DAY();
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResGuestBook_Activity_Nimbo, page));
}

Routine VtRequest::_Guestbook_ReadPlayerNotice(int64_t noticeSeq) {
    const PacketWait wait(eVtLock::CheckOnce);
    ReadPlayerNoticeReq req;
    req.noticeSeq = noticeSeq;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ReadGuestbookPlayerNotice_Nimbo));
}

Routine VtRequest::GetGuestBookInfo(Text guestBookId, Text hostName) {
    const PacketWait wait(eVtLock::CheckOnce);
    GetGuestBookReq req;
    req.guestBookId = guestBookId;
    // UnlessGone is the outer layer, so an entry that no longer exists leads to ReadAgain. Other
    // results reach OnSuccessOr, which has a message of its own for failures.
    co_await VtNetwork::RequestNimbo(req, UnlessGone(ReadAgain, OnSuccessOr(Ref_MessageBox::User_Profile_Cannot_Open,
                                                                            OnResGuestBookInfo_Nimbo, hostName)));
}

Routine VtRequest::GetGuestBook_Write(Text hostId, GuestBookJson text, GuestBook::Type type) {
    const PacketWait wait(eVtLock::CheckOnce);
    WriteGuestBookReq req;
    req.hostId = hostId;
    req.guestId = text.userId;
    // The whole signed text is sent as one JSON string. Id, name and level are also sent as
    // separate fields, taken from the same `text` so that both agree.
    req.content = JsonMapper::ToJson(text);
    // The type is sent as the enumerator's name, not its number. Renaming an enumerator of
    // GuestBook::Type would therefore change what the server receives.
    req.type = std::string(TypeOf<GuestBook::Type>().NameOf(int64_t(type)));
    req.nickname = text.nickName;
    req.level = text.level;
    // If host and writer are the same, the player writes in their own book. Otherwise the reply
    // goes to the FriendWrite window, and the host may have left or blocked the player, which
    // OnBookOfHost handles.
    if (hostId == text.userId)
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResGuestBook_Write_Nimbo));
    else
        co_await VtNetwork::RequestNimbo(req, OnBookOfHost(OnResGuestBook_FriendWrite_Nimbo));
}

Routine VtRequest::GuestBook_Modify(Text guestBookId, GuestBookJson text, bool fromFriend) {
    // Leaves before the wait object is created. Nothing is sent and no completion method is
    // called, so a window must not count on an answer in this case.
    if (!IsLive()) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    ModifyGuestBookReq req;
    req.guestBookId = guestBookId;
    req.guestId = text.userId;
    req.content = JsonMapper::ToJson(text);
    req.nickname = text.nickName;
    req.level = text.level;
    // Both functions have the same signature, so one handler type fits either. `fromFriend` must
    // match the window in which the player edited the entry, or the reply goes to the other one.
    co_await VtNetwork::RequestNimbo(
        req, OnSuccess(fromFriend ? OnResGuestBook_Modify_Friend_Nimbo : OnResGuestBook_Modify_Nimbo));
}

Routine VtRequest::GetGuestBook_Remove(GuestBook entry) {
    const PacketWait wait(eVtLock::CheckOnce);
    RemoveGuestBookReq req;
    req.guestBookId = entry.guestBookId;
    // Three cases are separated here: a missing entry leads to ReadAgain, a host who has left gets
    // the message of OnBookOfHost, and success hands the removed entry to the settings window.
    co_await VtNetwork::RequestNimbo(req, UnlessGone(ReadAgain, OnBookOfHost(OnResGuestBook_Remove_Nimbo, entry)));
}

Routine VtRequest::SetGuestBook_RemoveAll(Text lastBookId) {
    const PacketWait wait(eVtLock::CheckOnce);
    RemoveAllGuestBookReq req;
    // A single id is sent for the whole removal, not a list of entries.
    req.guestBookId = lastBookId;
    co_await VtNetwork::RequestNimbo(req, UnlessGone(ReadAgain, OnSuccess(OnResGuestBook_RemoveAll_Nimbo)));
}

Routine VtRequest::GetGuestBook_Comment_Write(Text guestBookId, GuestBookJson text) {
    const PacketWait wait(eVtLock::CheckOnce);
    WriteGuestBookCommentReq req;
    req.guestBookId = guestBookId;
    // A comment has the same JSON form as an entry, which lets ReadGuestBookText read both. Unlike
    // for an entry, name and level are sent only inside this JSON.
    req.comment = JsonMapper::ToJson(text);
    co_await VtNetwork::RequestNimbo(
        req, OnSuccessOr(Ref_MessageBox::User_Profile_Cannot_Open, OnResGuestBook_Comment_Write_Nimbo));
}

Routine VtRequest::GetGuestBook_Comment_Modify(Text guestBookId, GuestBookJson text) {
    const PacketWait wait(eVtLock::CheckOnce);
    ModifyGuestBookCommentReq req;
    // An entry holds one comment, so the entry's id is enough to find it.
    req.guestBookId = guestBookId;
    req.comment = JsonMapper::ToJson(text);
    co_await VtNetwork::RequestNimbo(
        req, OnSuccessOr(Ref_MessageBox::User_Profile_Cannot_Open, OnResGuestBook_Comment_Modify_Nimbo));
}

Routine VtRequest::GetGuestBook_Comment_Remove(Text guestBookId) {
    const PacketWait wait(eVtLock::CheckOnce);
    RemoveGuestBookCommentReq req;
    req.guestBookId = guestBookId;
    // The id is sent along to the reply function, so that the settings window knows which entry
    // has lost its comment.
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(ReadAgain, OnSuccess(OnResGuestBook__Comment_Remove_Nimbo, guestBookId)));
}

Routine VtRequest::ReportGuestBook(GuestBook entry) {
    const PacketWait wait(eVtLock::CheckOnce);
    ReportGuestBookReq req;
    req.guestBookId = entry.guestBookId;
    // `entry` is a by-value parameter and so outlives the caller's copy during the wait. The
    // request needs only its id, but the window gets the whole entry back.
    co_await VtNetwork::RequestNimbo(req, UnlessGone(ReadAgain, OnSuccess(OnResReportGuestBook, entry)));
}

Routine VtRequest::DiscardGuestBook(GuestBook entry) {
    const PacketWait wait(eVtLock::CheckOnce);
    DiscardGuestBookReq req;
    req.guestBookId = entry.guestBookId;
    // Shares the reply function with ReportGuestBook, so a change to the window's OnResReport
    // affects both actions.
    co_await VtNetwork::RequestNimbo(req, UnlessGone(ReadAgain, OnSuccess(OnResReportGuestBook, entry)));
}
