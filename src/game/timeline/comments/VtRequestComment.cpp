/*
 * Sends the requests and applies the replies. Each routine fills in a request, awaits it and
 * leaves the reply to a handler from the unnamed namespace, which is bound to the ids or the page
 * that it needs. Where a routine has two branches, the live server and the developer mode use
 * different packets, and the developer handlers convert their data so that the windows receive the
 * same types. Handlers look up their window with IfShown() when the reply arrives, because the
 * player may have closed it in the meantime. Requests about an article or a comment also pass
 * UnlessGone a step that forgets it.
 */
#include "game/timeline/comments/VtRequestComment.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/timeline/comments/VtUIWindowTimelinePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "game/timeline/feed/VtTimelineMgr.h"
#include "game/timeline/notices/VtUIWindowTimelineActivity.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OnSuccess;
using VtRequest::UnlessGone;

namespace {

// Sent with every report, whether of an article or of a comment.
constexpr const char* reportType = "1";

// The handler for replies without data.
template <class RES>
void OnDone(CDUser&, const RES&) {}

// The feed is tested first, because an article may have none. Its type is a plain integer, hence
// the cast.
bool IsShare(const Article& article) {
    return article.gameFeed && article.gameFeed->type == int32_t(Ref_GameFeed::SHARE);
}

// If the deleted post shared another post, the share count of that other post goes down.
void UpdateRemoveShareArticle(const Text& articleId) {
    // The share itself must still be in the manager, since its value1 is the only place here that
    // holds the id of the shared post. If either post isn't loaded, no count needs correcting.
    const SharedArticle share = VtTimelineMgr::Get()->FindArticle(articleId);
    if (!share || !IsShare(*share)) return;
    const SharedArticle source = VtTimelineMgr::Get()->FindArticle(share->gameFeed->value1);
    if (!source) return;
    // The count stops at 0: 3 becomes 2, but 0 stays 0 and not -1, in case the loaded count was
    // already behind.
    source->shareCount = std::max(0, source->shareCount - 1);
    VtTimelineMgr::Get()->ShowChanges(*source);
}

void OnRes_RemoveArtic_Nimbo(CDUser&, const RemoveArticleRes&, Text articleId) {
    // This has to come before ForgetArticle, because it looks up the deleted post to learn which
    // post it shared.
    UpdateRemoveShareArticle(articleId);
    timelinePlace.ForgetArticle(articleId);
    VtString::MsgBox(Ref_MessageBox::Timeline_Delete_Confirm);
}

// The article disappears only when the reply arrives, so a report that fails leaves it on the
// screen.
void OnRes_ReportArticle_Nimbo(CDUser&, const ReportArticleRes&, Text articleId) {
    timelinePlace.ForgetArticle(articleId);
    VtString::MsgBox(Ref_MessageBox::Timeline_Hide_After_Report);
}

void OnRes_DiscardArticle_Nimbo(CDUser&, const DiscardArticleRes&, Text articleId) {
    timelinePlace.ForgetArticle(articleId);
    VtString::MsgBox(Ref_MessageBox::Timeline_Hide_Confirm);
}

// Receives the post that a notice is about. If the post has been deleted, the reply has no article.
void OnRes_GetArticle_Nimbo(CDUser&, const GetArticleRes& res, Text articleId, std::shared_ptr<SharedArticle> found) {
    // The article is stored through found, where the waiting _Timeline_GetArticle picks it up.
    // Without an article, found keeps its null and that routine opens nothing.
    if (res.article) {
        *found = VtTimelineMgr::Get()->SetByArticle(*res.article);
        return;
    }
    VtString::MsgBox(Ref_CmdResult::NIMBO_NOTEXISTDATA);
    timelinePlace.ForgetArticle(articleId);
}

// The page goes back to the window together with the comments, so that they can be placed in the
// right part of the list. A reply without a comment list is dropped.
void OnRes_GetComments_Nimbo(CDUser&, const GetCommentsRes& res, Text articleId, ListPage page) {
    if (VtUIWindowTimelinePost* window = VtUIMode::WindowTimelinePost().IfShown(); window && !res.comments.IsNone())
        window->AddComment(articleId, page, res.comments, res.commentCount);
}

// The window gets the comment as the server returned it, not the text that was sent, so it already
// has its number and time.
void OnRes_WriteComment_Nimbo(CDUser&, const WriteCommentRes& res) {
    if (VtUIWindowTimelinePost* window = VtUIMode::WindowTimelinePost().IfShown(); window && res.comment)
        window->OnWritten(*res.comment);
}

// Builds a request about one comment. A comment's number is sent together with its article's id,
// as the pair identifies it. REQ can be any type with these two fields; the caller adds the rest,
// such as loveOrNot or reportType.
template <class REQ>
REQ About(const Comment& comment) {
    REQ req;
    req.articleId = comment.articleId;
    req.commentNo = comment.commentNo;
    return req;
}

// Shared by deleting, reporting and hiding, which differ only in the message. RES appears only in
// the parameter that isn't read, so the caller has to name it when it passes this function as a
// handler.
template <class RES>
void OnRes_RemoveComment_Nimbo(CDUser&, const RES&, Comment comment, Ref_MessageBox message) {
    timelinePlace.ForgetComment(comment);
    VtString::MsgBox(message);
}

// Converts a comment of the developer mode. Such a comment has no nickname, so its writer's id is shown.
Comment Read(const VtDBArticleComment& local) {
    Comment comment;
    comment.articleId = local.articleId;
    comment.commentNo = local.commentNo;
    comment.commenterId = comment.playerId = comment.nickname = local.commenterId;
    comment.content = local.content;
    // The developer mode's dates are in local time. Unix milliseconds count from a moment in UTC,
    // so without the conversion the times would be off by the time zone.
    comment.regTime = VtUtil::LocalToUtc(local.regDate).ToUnixMilliseconds();
    comment.modTime = VtUtil::LocalToUtc(local.modDate).ToUnixMilliseconds();
    comment.loveCount = local.loveCount;
    return comment;
}

// The counterpart of OnRes_WriteComment_Nimbo. Converting the comment first lets the window treat
// both modes alike.
void Res_Timeline_WriteComment_Client(CDUser&, const RES_TIMELINE_COMMENT_WRITE& res) {
    if (VtUIWindowTimelinePost* window = VtUIMode::WindowTimelinePost().IfShown(); window && res.ArticleComment)
        window->OnWritten(Read(*res.ArticleComment));
}

// The reply has no comment count. The number of the newest comment is used instead.
void Res_Timeline_GetTimeLineComments_Client(CDUser&, const RES_TIMELINE_GET_COMMENTS& res, Text articleId,
                                             ListPage page) {
    List<Comment> comments = List<Comment>::Empty();
    for (const VtDBArticleComment& local : res.Comments) comments.push_back(Read(local));
    // Adds the comments that earlier pages skipped to the number of this page's first comment.
    // With 25 comments numbered from 1 and sent newest first, the page at offset 0 starts with
    // number 25 and gives 0 + 25; the page at offset 20 starts with number 5 and gives 20 + 5. An
    // empty page gives just its offset, and the test also keeps comments[0] from being read there.
    const int32_t count = page.Offset() + (comments.empty() ? 0 : comments[0].commentNo);
    if (VtUIWindowTimelinePost* window = VtUIMode::WindowTimelinePost().IfShown())
        window->AddComment(articleId, page, comments, count);
}

// Sets the number of new notices. The menu's badge shows the sum of new notices and new posts.
void SetNoticeCount(int32_t count) {
    // The two counts are kept apart, because notices and posts are seen in different places. With
    // 3 new notices and 2 new posts the badge shows 5; once the notices are seen, it shows 2.
    CDTimeline::Get()->SetNoticeCount(count);
    CDMainMenu::Get()->SetTimelineAlarmCount(count + CDTimeline::Get()->NewArticleCount());
}

void OnRes_GetPlayerNoticeCount_Nimbo(CDUser&, const GetPlayerNoticeCountRes& res) {
    SetNoticeCount(res.playerNoticeCount);
}

// The count is reset before the window is looked up, so it becomes 0 even if the player has closed
// the list by then. Later pages leave the count alone.
void OnRes_GetPlayerNotices_Nimbo(CDUser&, const GetPlayerNoticesRes& res, ListPage page) {
    if (page.Offset() == 0) SetNoticeCount(0);  // the player has now seen the new notices
    if (VtUIWindowTimelineActivity* window = VtUIMode::WindowTimelineActivity().IfShown())
        window->AddPlayerNotice(page, res.playerNotices);
}

// Opens the post that a notice is about. Notices about followers and guilds have no post. While a guest book is open,
// nothing may open over it.
void OpenNoticeContent(const Text& contentId) {
    // An empty id would ask the server for a post that can't exist, so it is stopped here.
    if (!contentId.empty() && !VtUIMode::WindowGuestBookActivity().IsShown() &&
        !VtUIMode::WindowGuestBookMain().IsShown())
        VtTask::Request(VtRequest::_Timeline_GetArticle(contentId), VtTask::ALLOW_SAME_NAME);
}

void OnRes_ReadPlayerNotice_Nimbo(CDUser&, const ReadPlayerNoticeRes&, Text contentId) { OpenNoticeContent(contentId); }

void OnRes_DeletePlayerNotice_Nimbo(CDUser&, const DeletePlayerNoticeRes&, Text contentId) {
    VtTask::Request(VtRequest::_Timeline_GetArticle(contentId), VtTask::ALLOW_SAME_NAME);
}

}  // namespace

// Articles

Routine VtRequest::_Timeline_PreferArticle(Text articleId, bool Value) {
    // The wait object lives as long as the routine's frame. It therefore covers the whole request
    // and ends on every way out, including an early co_return. The other routines that declare one
    // rely on the same.
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        PreferArticleReq req;
        req.articleId = articleId;
        req.addOrSubtract = Value;
        // The request is kept in a variable because its result is read after the wait.
        const auto request = VtNetwork::RequestNimbo(
            req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnDone<PreferArticleRes>)));
        co_await request;
        // The screen already shows the new state, so a refusal has to undo it. If the player loved
        // the article, Value is true and the article is set back to not loved.
        if (IsRefusal(request.GetResult())) VtTimelineMgr::Get()->SetLoved(articleId, !Value);
    } else if (const CDUser* me = CDUser::Mine()) {
        // This packet names its reader, which the live one doesn't. Without a logged-in user there
        // is no id to send, so nothing happens.
        REQ_TIMELINE_PREFER_ARTICLE req;
        req.articleId = articleId;
        req.readerId = me->Profile->UserID();
        req.addOrSubtract = Value;
        co_await VtNetwork::Request(req, OnSuccess(OnDone<RES_TIMELINE_PREFER_ARTICLE>));
    }
}

Routine VtRequest::_Timeline_RemoveArticle(Text articleId) {
    const PacketWait wait(eVtLock::CheckOnce);
    // When RequireServer() returns false, the routine ends before anything is sent, and the
    // article stays.
    if (!RequireServer()) co_return;
    RemoveArticleReq req;
    req.articleId = articleId;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_RemoveArtic_Nimbo, articleId)));
}

Routine VtRequest::_Timeline_ReportArticle(Text articleId) {
    const PacketWait wait(eVtLock::CheckOnce);
    ReportArticleReq req;
    req.articleId = articleId;
    req.reportType = reportType;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_ReportArticle_Nimbo, articleId)));
}

// Works like _Timeline_ReportArticle, but sends no report type and ends with another message.
Routine VtRequest::_Timeline_DiscardArticle(Text articleId) {
    const PacketWait wait(eVtLock::CheckOnce);
    DiscardArticleReq req;
    req.articleId = articleId;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_DiscardArticle_Nimbo, articleId)));
}

// Runs in up to three steps: fetch the article, fetch the post that it shares if that one isn't
// loaded, then open the article. Each step needs the result of the one before, so they can't run
// side by side.
Routine VtRequest::_Timeline_GetArticle(Text contentId) {
    const CDUser* me = CDUser::Mine();
    if (!me) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    GetArticleReq req;
    req.readerId = me->Profile->UserID();
    req.articleId = contentId;
    // The handler can't return a value to this routine, so both own this cell. Shared ownership
    // keeps it valid for the handler even if the routine's frame is destroyed first.
    const auto found = std::make_shared<SharedArticle>();
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(contentId), OnSuccess(OnRes_GetArticle_Nimbo, contentId, found)));
    const SharedArticle article = *found;
    // Still null if the request failed or the article no longer exists.
    if (!article) co_return;
    // The shared post is fetched before opening, so that the article can be shown together with
    // it. The result isn't tested: if the shared post can't be loaded, the article opens all the
    // same.
    if (IsShare(*article) && !VtTimelineMgr::Get()->FindArticle(article->gameFeed->value1))
        co_await _Timeline_GetArticles({article->gameFeed->value1});
    timelinePlace.open(article);
}

// Comments

Routine VtRequest::_Timeline_GetTimeLineComments(Text articleId, ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    // The server's constants set the page size for both modes, so the offsets of successive pages
    // fit together.
    const int32_t limit = VtServerConstants::Get().TIMELINE_REPLY_LOADING_COUNT();
    if (IsLive()) {
        auto req = page.Ask<GetCommentsReq>(limit);
        req.articleId = articleId;
        co_await VtNetwork::RequestNimbo(
            req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_GetComments_Nimbo, articleId, page)));
    } else if (const CDUser* me = CDUser::Mine()) {
        // Like the other developer packets that name a reader, this one is sent only if a user is
        // logged in.
        auto req = page.Ask<REQ_TIMELINE_GET_COMMENTS>(limit);
        req.readerId = me->Profile->UserID();
        req.articleId = articleId;
        co_await VtNetwork::Request(req, OnSuccess(Res_Timeline_GetTimeLineComments_Client, articleId, page));
    }
}

// Nothing is shown in advance: the new comment appears when the reply brings it. The live packet
// takes the fields one by one, while the developer packet carries the whole WriteComment.
Routine VtRequest::_Timeline_WriteComment(WriteComment com) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        WriteCommentReq req;
        req.articleId = com.articleId;
        req.content = com.content;
        req.commenterNickname = com.commenterNickname;
        req.commenterLevel = com.commenterLevel;
        co_await VtNetwork::RequestNimbo(
            req, UnlessGone(timelinePlace.forgetting(com.articleId), OnSuccess(OnRes_WriteComment_Nimbo)));
    } else {
        REQ_TIMELINE_COMMENT_WRITE req;
        req.Comment = com;
        co_await VtNetwork::Request(req, OnSuccess(Res_Timeline_WriteComment_Client));
    }
}

// The comment is taken by value because the routine goes on after its caller has returned. A
// reference into a slot's data could be dangling by the time the reply arrives.
Routine VtRequest::_Timeline_LoveComment(Comment comment, bool loveOrNot) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = About<LoveCommentReq>(comment);
    req.loveOrNot = loveOrNot;
    const auto request =
        VtNetwork::RequestNimbo(req, UnlessGone(timelinePlace.forgetting(comment), OnSuccess(OnDone<LoveCommentRes>)));
    co_await request;
    // Undoes what the slot showed when it was clicked: a refused love is set back to false, a
    // refused withdrawal to true.
    if (IsRefusal(request.GetResult())) timelinePlace.SetLoved(comment, !loveOrNot);
}

// The comment stays visible until the server confirms, as nothing is removed before the handler
// runs.
Routine VtRequest::_Timeline_DeleteComment(Comment delComment) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!RequireServer()) co_return;
    co_await VtNetwork::RequestNimbo(About<DeleteCommentReq>(delComment),
                                     UnlessGone(timelinePlace.forgetting(delComment),
                                                OnSuccess(OnRes_RemoveComment_Nimbo<DeleteCommentRes>, delComment,
                                                          Ref_MessageBox::Timeline_Delete_Confirm)));
}

Routine VtRequest::_Timeline_ReportComment(Comment ReportComment) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = About<ReportCommentReq>(ReportComment);
    req.reportType = reportType;
    co_await VtNetwork::RequestNimbo(req,
                                     UnlessGone(timelinePlace.forgetting(ReportComment),
                                                OnSuccess(OnRes_RemoveComment_Nimbo<ReportCommentRes>, ReportComment,
                                                          Ref_MessageBox::Timeline_Hide_After_Report)));
}

Routine VtRequest::_Timeline_DiscardComment(Comment DiscardComment) {
    const PacketWait wait(eVtLock::CheckOnce);
    // The reply to this request has no type of its own, so the handler is instantiated with the
    // general Res_Nimbo.
    co_await VtNetwork::RequestNimbo(About<DiscardCommentReq>(DiscardComment),
                                     UnlessGone(timelinePlace.forgetting(DiscardComment),
                                                OnSuccess(OnRes_RemoveComment_Nimbo<Res_Nimbo>, DiscardComment,
                                                          Ref_MessageBox::Timeline_Hide_Confirm)));
}

// Notices

// The game sends this request by itself after a reconnect, so the screen isn't locked.
Routine VtRequest::_Timeline_GetPlayerNoticeCount() {
    // The notice requests aren't wrapped in UnlessGone, since what they ask for is not an article
    // or a comment.
    co_await VtNetwork::RequestNimbo(GetPlayerNoticeCountReq(), OnSuccess(OnRes_GetPlayerNoticeCount_Nimbo));
}

Routine VtRequest::_Timeline_GetPlayerNotices(ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = page.Ask<GetPlayerNoticesReq>(VtServerConstants::Get().TIMELINE_BODY_LOADING_COUNT());
    // The server is also told how many days back to look, so the list is limited by age as well as
    // by page.
    req.beforeDays = VtServerConstants::Get().TIMELINE_ALARM_KEEP_TIME_DAY();
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetPlayerNotices_Nimbo, page));
}

// Only noticeSeq goes to the server. The contentId is kept for the handler, which opens the post
// after the notice has been marked.
Routine VtRequest::_Timeline_ReadPlayerNotice(int64_t noticeSeq, Text contentId) {
    const PacketWait wait(eVtLock::CheckOnce);
    ReadPlayerNoticeReq req;
    req.noticeSeq = noticeSeq;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ReadPlayerNotice_Nimbo, contentId));
}

Routine VtRequest::_Timeline_DeletePlayerNotice(int64_t noticeSeq, Text contentId) {
    const PacketWait wait(eVtLock::CheckOnce);
    DeletePlayerNoticeReq req;
    req.noticeSeq = noticeSeq;
    // The post is requested from the reply's handler, so a deletion that fails opens nothing.
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_DeletePlayerNotice_Nimbo, contentId));
}
