/*
 * Describes the timeline and the guild's board as two tables of requests and windows, so that
 * shared code can work with either through an ArticlePlace. The methods look up the windows at
 * each call and pass changes on to those that are shown. The Forget methods remove an article, a
 * comment or an author from the stored articles and from these windows. ToArticle turns a board
 * entry into an Article, so the same rows and windows can show both.
 */
#include "game/timeline/feed/ArticlePlace.h"

#include "data/text/VtString.h"
#include "game/player/CDProfile.h"
#include "game/social/friends/CDFriend.h"
#include "game/timeline/board/VtRequestGuildBoard.h"
#include "game/timeline/board/VtUIWindowGuildTimeLineMain.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "game/timeline/comments/VtUIWindowTimelinePost.h"
#include "game/timeline/comments/VtUIWindowTimelineSetting.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "game/timeline/feed/VtTimelineMgr.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"
#include "game/timeline/notices/VtUIWindowTimelineActivity.h"
#include "game/timeline/write/VtUIWindowGuildTimeLineWrite.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/guild.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;

// The timeline fills every entry, so its menus can offer hiding and reporting.
const ArticlePlace timelinePlace{
    .getPage =
        [](ListPage page, bool isMine) {
            return isMine ? _Timeline_GetArticleIdsOfAuthor(page) : _Timeline_GetArticleIds(page);
        },
    .prefer = _Timeline_PreferArticle,
    .remove = _Timeline_RemoveArticle,
    .hide = _Timeline_DiscardArticle,
    .report = _Timeline_ReportArticle,
    .getComments = _Timeline_GetTimeLineComments,
    .writeComment = _Timeline_WriteComment,
    .preferComment = _Timeline_LoveComment,
    .removeComment = _Timeline_DeleteComment,
    .hideComment = _Timeline_DiscardComment,
    .reportComment = _Timeline_ReportComment,
    .hasReaderLists = true,
    .getList = []() -> VtUIWindowArticleList* { return VtUIMode::WindowTimelineMain().IfShown(); },
    .write = [] { VtUIMode::WindowTimelineWrite()->SetWriteUserArticle(); },
    .post = eVtWindowType::TimeLine_post,
    .menu = eVtWindowType::TimeLine_Setting};

// The null entries are read by the menu, which leaves out hiding and reporting for the guild's
// board. Code that calls one of them must check it first.
const ArticlePlace guildBoardPlace{
    .getPage =
        [](ListPage page, bool isMine) {
            return isMine ? _Timeline_GetGuildArticleIdsOfAuthor(page) : _GuildTimeline_GetArticleIds(page);
        },
    .prefer = _Guild_Timeline_PreferArticle,
    .remove = _Guild_Timeline_RemoveArticle,
    .hide = nullptr,
    .report = nullptr,
    .getComments = _Guild_Timeline_GetTimeLineComments,
    .writeComment = _Guild_Timeline_WriteComment,
    .preferComment = _Guild_Timeline_LoveComment,
    .removeComment = _Guild_Timeline_RemoveComment,
    .hideComment = nullptr,
    .reportComment = nullptr,
    .hasReaderLists = false,
    .getList = []() -> VtUIWindowArticleList* { return VtUIMode::WindowGuildTimeLineMain().IfShown(); },
    .write = [] { VtUIMode::WindowGuildTimeLineWrite()->SetWriteUserArticle(); },
    .post = eVtWindowType::Guild_Timeline_Post,
    .menu = eVtWindowType::Guild_Timeline_Setting};

static VtUIWindowOf<VtUIWindowArticleSetting> MenuOf(const ArticlePlace& place) {
    return VtUIWindowOf<VtUIWindowArticleSetting>(place.menu);
}

// Returns null while the window is hidden, so callers must check the result. Changes made
// meanwhile don't reach the window, which loads its comments again when it is next shown.
VtUIWindowArticlePost* ArticlePlace::getPost() const { return VtUIWindowOf<VtUIWindowArticlePost>(post).IfShown(); }

void ArticlePlace::open(const SharedArticle& article) const {
    // Unlike getPost, this takes the window even if it is hidden, since opening is what shows it.
    if (VtUIWindowArticlePost* window = VtUIWindowOf<VtUIWindowArticlePost>(post)) window->Open(article);
}

void ArticlePlace::openMenu(const SharedArticle& article) const {
    if (VtUIWindowArticleSetting* window = MenuOf(*this)) window->Open(article);
}

void ArticlePlace::openMenu(const Comment& comment) const {
    if (VtUIWindowArticleSetting* window = MenuOf(*this)) window->Open(comment);
}

// The same article can be on screen in several windows at once: its post, its menu, the list and
// the hashtag results. Each is handled on its own, and the post and the menu close only if they
// are about this article.
void ArticlePlace::ForgetArticle(const Text& articleId) const {
    VtTimelineMgr::Get()->RemoveArticle(articleId);
    VtUIWindowArticlePost* window = getPost();
    if (window && window->CurArticle() && window->CurArticle()->articleId == articleId) window->CloseWindow();
    if (VtUIWindowArticleSetting* shown = MenuOf(*this).IfShown()) shown->CloseFor(articleId);
    if (VtUIWindowArticleList* list = getList()) list->RemoveLayoutItem(articleId);
    if (VtUIWindowTimelineHashTagResult* found = VtUIMode::WindowTimelineHashTagResult().IfShown())
        found->RemoveLayoutItem(articleId);
}

void ArticlePlace::ForgetComment(const Comment& comment) const {
    if (VtUIWindowArticlePost* window = getPost()) window->RemoveComment(comment);
    if (VtUIWindowArticleSetting* shown = MenuOf(*this).IfShown()) shown->CloseFor(comment);
}

void ArticlePlace::SetLoved(const Comment& comment, bool isLoved) const {
    if (VtUIWindowArticlePost* window = getPost()) window->SetLoved(comment, isLoved);
}

// The returned function may run after a request has finished, so it holds a copy of the ID. It
// holds only a pointer to this place, which works because both places are global constants that
// outlive the requests.
std::function<void()> ArticlePlace::forgetting(const Text& articleId) const {
    return [this, articleId] { ForgetArticle(articleId); };
}

std::function<void()> ArticlePlace::forgetting(const Comment& comment) const {
    return [this, comment] { ForgetComment(comment); };
}

void ArticlePlace::ForgetAuthor(const Text& playerId) const {
    VtTimelineMgr::Get()->RemoveAuthor(playerId);  // first, so that the windows no longer find the author's posts
    // The post window closes if the player wrote the article, and otherwise only drops their
    // comments. The hashtag, reader and activity windows further down aren't tied to one place, so
    // they are updated whichever place is used.
    if (VtUIWindowArticlePost* window = getPost()) window->RefreshBlockUser(playerId);
    if (VtUIWindowArticleList* list = getList()) list->RefreshBlockUser(playerId);
    if (VtUIWindowTimelineHashTagResult* found = VtUIMode::WindowTimelineHashTagResult().IfShown())
        found->RefreshBlockUser(playerId);
    if (VtUIWindowTimelineSympathyList* readers = VtUIMode::WindowTimelineSympathyList().IfShown())
        readers->RefreshBlockUser(playerId);
    if (VtUIWindowTimelineActivity* news = VtUIMode::WindowTimelineActivity().IfShown())
        news->RefreshBlockUser(playerId);
}

// Not just a test: if the answer is true, the message has been shown and the author's texts are
// gone from the windows, so the caller should simply stop. The ID is taken by value because
// callers pass it from an article that ForgetAuthor may release.
bool ArticlePlace::IsRefusedBy(Text playerId, Ref_MessageBox why) const {
    if (!CDFriend::Get()->IsBlockerNimboFriend(playerId)) return false;
    VtString::MsgBox(why);
    ForgetAuthor(playerId);
    return true;
}

// Updates the name and photo on the player's stored articles first, then on the comments in
// whichever post windows are shown.
void SignMyWords(const CDProfile& me) {
    VtTimelineMgr::Get()->UpdateAuthor(me.UserID(), me.NickName(), me.GetMainProfileUrl());
    for (const ArticlePlace* place : {&timelinePlace, &guildBoardPlace})
        if (VtUIWindowArticlePost* window = place->getPost()) window->UpdateMyProfileUrl(me.GetMainProfileUrl());
}

const ArticlePlace& PlaceOf(eVtWindowType window) {
    // Any window type other than these two belongs to the timeline, including the hashtag results.
    const bool isGuild = window == eVtWindowType::Guild_Timeline_Main || window == eVtWindowType::Guild_Timeline_Post;
    return isGuild ? guildBoardPlace : timelinePlace;
}

// The board entry's ID becomes the article ID, by which windows and lists find it. Comments and
// hearts are allowed on every board entry. Fields not set here keep the defaults of Article. The
// result is the shared article returned by VtTimelineMgr, not the local one.
SharedArticle ToArticle(const GuildBoard& board) {
    Article article;
    article.articleId = board.guildBoardId;
    article.authorId = board.authorId;
    article.nickname = board.nickname;
    article.profileUrl = board.profileUrl;
    article.level = board.level;
    article.content = board.content;
    article.regTime = board.regTime;
    article.modTime = board.modTime;
    article.loveCount = board.loveCount;
    article.commentCount = board.commentCount;
    article.canComment = article.canLove = true;
    article.preferenceType = board.preferenceType;
    return VtTimelineMgr::Get()->SetByArticle(article);
}
