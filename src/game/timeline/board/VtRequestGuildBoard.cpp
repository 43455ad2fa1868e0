/*
 * Sends the guild board's requests and passes the answers to the list and post windows. Each
 * request routine holds a PacketWait while it waits for the server, and the OnRes functions handle
 * the successful answers. Requests about a single article or comment also hand over a callback
 * from guildBoardPlace.forgetting. The two like requests look at the result themselves and set the
 * like back after a refusal.
 */
#include "game/timeline/board/VtRequestGuildBoard.h"

#include "core/settings/VtServerConstants.h"
#include "data/text/VtString.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "game/timeline/comments/VtUIWindowTimelinePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/VtUIWindowArticleList.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/guild.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OnSuccess;
using VtRequest::UnlessGone;

namespace {

// For answers that need no handling. The like requests use it, as they only act on a refusal,
// after the wait.
template <class RES>
void OnDone(CDUser&, const RES&) {}

void OnRes_GuildGetArticles_Nimbo(CDUser& me, const GetGuildBoardsRes& res, ListPage page, bool isMine) {
    std::vector<SharedArticle> articles;
    for (const GuildBoard& board : res.guildBoards)
        if (!isMine || board.authorId == me.Profile->UserID()) articles.push_back(ToArticle(board));
    // The window gets the unfiltered count as well. If 3 of 20 posts are the player's, it receives
    // 3 articles and the number 20, so a short or empty selection can be told from a short page of
    // the server's.
    if (VtUIWindowArticleList* window = guildBoardPlace.getList())
        window->AddPage(page, isMine, std::move(articles), res.guildBoards.size());
}

void OnRes_Guild_RemoveArtic_Nimbo(CDUser&, const RemoveGuildBoardRes&, Text articleId) {
    guildBoardPlace.ForgetArticle(articleId);
    VtString::MsgBox(Ref_MessageBox::Timeline_Delete_Confirm);
}

void OnRes_Guild_GetComments_Nimbo(CDUser&, const GetGuildBoardCommentsRes& res, Text articleId, ListPage page) {
    VtUIWindowArticlePost* window = VtUIMode::WindowGuildTimelinePost().IfShown();
    // The player may have closed the window before the answer came. The article's id goes along
    // because the window may by then show another post.
    if (window && !res.comments.IsNone()) window->AddComment(articleId, page, res.comments, res.commentCount);
}

void OnRes_Guild_WriteComment_Nimbo(CDUser&, const WriteGuildBoardCommentRes& res) {
    VtUIWindowArticlePost* window = VtUIMode::WindowGuildTimelinePost().IfShown();
    // The comment is optional in the answer and must be checked before it is dereferenced.
    if (window && res.comment) window->OnWritten(*res.comment);
}

void OnRes_Guild_RemoveComment_Nimbo(CDUser&, const DeleteGuildBoardCommentRes&, Comment comment) {
    guildBoardPlace.ForgetComment(comment);
    VtString::MsgBox(Ref_MessageBox::Timeline_Delete_Confirm);
}

// Read anew for each request, so a change of guild takes effect with the next page.
Text MyGuild() {
    const CDUser* me = CDUser::Mine();
    return me ? me->Profile->GuildID() : "";
}

}  // namespace

// The server always sends everybody's posts. If isMine is set, the game then picks the player's own posts.
Routine VtRequest::_Guild_Timeline_GetArticles(Text guildId, ListPage page, bool isMine) {
    // Lives in the routine's frame, so it lasts across the co_await until the routine ends.
    const PacketWait wait(eVtLock::CheckOnce);
    // The page supplies its own position in the list; the server's constants supply the number of
    // posts to ask for.
    auto req = page.Ask<GetGuildBoardsReq>(VtServerConstants::Get().TIMELINE_BODY_LOADING_COUNT());
    req.guildId = guildId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GuildGetArticles_Nimbo, page, isMine));
}

Routine VtRequest::_GuildTimeline_GetArticleIds(ListPage page) {
    // This function isn't a coroutine itself, so the count is cleared as soon as it is called,
    // before the request is sent and whatever its outcome.
    CDGuestBook::Get()->SetGuildUnreadCount(0);
    return _Guild_Timeline_GetArticles(MyGuild(), page);
}

Routine VtRequest::_Timeline_GetGuildArticleIdsOfAuthor(ListPage page) {
    // The page size applies before the player's posts are picked, so one page can yield fewer
    // posts or none.
    return _Guild_Timeline_GetArticles(MyGuild(), page, true);
}

Routine VtRequest::_Guild_Timeline_PreferArticle(Text articleId, bool Value) {
    const PacketWait wait(eVtLock::CheckOnce);
    PreferGuildBoardReq req;
    req.guildBoardId = articleId;
    req.addOrSubtract = Value;
    // The request is kept in a variable because its result is read after the wait.
    const auto request = VtNetwork::RequestNimbo(
        req, UnlessGone(guildBoardPlace.forgetting(articleId), OnSuccess(OnDone<PreferGuildBoardRes>)));
    co_await request;
    // If adding a like (Value true) is refused, the article is set to not loved; if taking it back
    // is refused, it is set to loved again.
    if (IsRefusal(request.GetResult())) VtTimelineMgr::Get()->SetLoved(articleId, !Value);
}

Routine VtRequest::_Guild_Timeline_RemoveArticle(Text articleId) {
    const PacketWait wait(eVtLock::CheckOnce);
    RemoveGuildBoardReq req;
    req.guildBoardId = articleId;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(guildBoardPlace.forgetting(articleId), OnSuccess(OnRes_Guild_RemoveArtic_Nimbo, articleId)));
}

Routine VtRequest::_Guild_Timeline_GetTimeLineComments(Text articleId, ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = page.Ask<GetGuildBoardCommentsReq>(VtServerConstants::Get().TIMELINE_REPLY_LOADING_COUNT());
    req.guildBoardId = articleId;
    co_await VtNetwork::RequestNimbo(req, UnlessGone(guildBoardPlace.forgetting(articleId),
                                                     OnSuccess(OnRes_Guild_GetComments_Nimbo, articleId, page)));
}

Routine VtRequest::_Guild_Timeline_WriteComment(WriteComment com) {
    const PacketWait wait(eVtLock::CheckOnce);
    // The PacketWait above stays in force while the other routine runs. The co_return keeps the
    // comment from being sent a second time as a guild request.
    if (!IsLive()) {  // the developer mode has no separate request for guilds
        co_await _Timeline_WriteComment(com);
        co_return;
    }
    WriteGuildBoardCommentReq req;
    req.guildBoardId = com.articleId;
    req.content = com.content;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(guildBoardPlace.forgetting(com.articleId), OnSuccess(OnRes_Guild_WriteComment_Nimbo)));
}

Routine VtRequest::_Guild_Timeline_LoveComment(Comment comment, bool loveOrNot) {
    const PacketWait wait(eVtLock::CheckOnce);
    LoveGuildBoardCommentReq req;
    // A comment is addressed by its article and its number together.
    req.guildBoardId = comment.articleId;
    req.commentNo = comment.commentNo;
    req.loveOrNot = loveOrNot;
    const auto request = VtNetwork::RequestNimbo(
        req, UnlessGone(guildBoardPlace.forgetting(comment), OnSuccess(OnDone<LoveGuildBoardCommentRes>)));
    co_await request;
    // Works like the article's like, but through guildBoardPlace, with the whole Comment as the
    // key: a refused loveOrNot of false sets the like again.
    if (IsRefusal(request.GetResult())) guildBoardPlace.SetLoved(comment, !loveOrNot);
}

Routine VtRequest::_Guild_Timeline_RemoveComment(Comment comment) {
    const PacketWait wait(eVtLock::CheckOnce);
    DeleteGuildBoardCommentReq req;
    req.guildBoardId = comment.articleId;
    req.commentNo = comment.commentNo;
    // The comment is handed over twice: to the forgetting callback and to the success handler,
    // which removes it from the game's own lists and confirms the deletion.
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(guildBoardPlace.forgetting(comment), OnSuccess(OnRes_Guild_RemoveComment_Nimbo, comment)));
}
