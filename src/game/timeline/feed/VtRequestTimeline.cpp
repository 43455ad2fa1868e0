/*
 * Requests pages of posts, recommended hashtags and lists of the players who love or share
 * something, and hands the replies to the windows. A page takes two steps: the first reply fills
 * the ids of a shared Page, the second its articles, and LoadPage waits for both before it shows
 * the page. Posts pass through VtTimelineMgr before a window gets them. The handlers look their
 * window up only when the reply arrives, because the player may have closed it by then. In the
 * developer mode, LoadPage_Client takes the same two steps with requests of its own.
 */
#include "game/timeline/feed/VtRequestTimeline.h"

#include "core/settings/VtServerConstants.h"
#include "core/time/VtUtilTime.h"
#include "game/player/CDProfile.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/timeline/comments/VtUIWindowArticlePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/GameFeedFacts.h"
#include "game/timeline/feed/VtTimelineMgr.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagList.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "generated/net/timeline.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OnSuccess;

namespace {

// A page of posts. Their ids are loaded first, and then the posts themselves.
struct Page {
    List<Text> ids;
    size_t received = 0;           // the number of posts in `ids`, without the notices
    // None means that no reply has filled the list; LoadPage relies on this to tell a failed
    // request from a loaded page.
    List<SharedArticle> articles;  // none until they have been loaded
};
using PagePtr = std::shared_ptr<Page>;

int32_t PageSize() { return VtServerConstants::Get().TIMELINE_BODY_LOADING_COUNT(); }

template <class REQ>
REQ AskFor(const ListPage& page) {
    REQ req = page.Ask<REQ>(PageSize());
    // Only some requests have these fields, so the test is made at compile time. Without a player,
    // socialReadTime is 0.
    if constexpr (requires { req.socialReadTime; }) {
        const CDUser* me = CDUser::Mine();
        req.readerId = MyId();
        req.socialReadTime = me ? me->SocialReadTime : 0;
    }
    return req;
}

template <class RES>
void OnRes_GetArticleIds_Nimbo(CDUser&, const RES& res, PagePtr page) {
    page->ids = res.articleIds;
    // Counted before the notices go in front of the posts: with 20 posts and 2 notices, received
    // is 20 and ids has 22 entries.
    page->received = res.articleIds.size();
    if constexpr (requires { res.noticeIds; })
        page->ids.insert(page->ids.begin(), res.noticeIds.begin(), res.noticeIds.end());
}

void OnRes_GetArticles_Nimbo(CDUser&, const GetArticlesRes& res, PagePtr page) {
    page->articles = VtTimelineMgr::Get()->SetByArticle(res.articles);
}

// Loads the articles of page->ids. If an article shares another post, that post is loaded, too.
Routine LoadArticles(PagePtr page) {
    GetArticlesReq req;
    req.articleIds = page->ids;
    if (req.articleIds.empty()) co_return;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetArticles_Nimbo, page));
    req.articleIds = List<Text>::Empty();
    for (const SharedArticle& article : page->articles) {
        const Text id = GetSharedId(article->gameFeed);
        // Skips posts that share nothing, sources that are on this page anyway, and sources
        // already collected, so a post shared three times is requested once.
        const bool isThere = id.empty() || page->ids.Contains(id) || req.articleIds.Contains(id);
        if (!isThere) req.articleIds.push_back(id);
    }
    if (req.articleIds.empty()) co_return;
    // The sources get a Page of their own, so that they don't replace the posts in page->articles.
    // Their own sources aren't followed.
    const PagePtr sources = std::make_shared<Page>();
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetArticles_Nimbo, sources));
    // Without a reply, nothing is known about deleted posts. Going on would remove all requested
    // sources from the manager.
    if (sources->articles.IsNone()) co_return;
    for (const Text& id : req.articleIds)  // the server leaves out deleted posts
        if (std::ranges::count(sources->articles, id, &Article::articleId) == 0)
            VtTimelineMgr::Get()->RemoveArticle(id);
}

// Loads one page of articles: first the article ids, then the articles. If a request fails, the list asks for the page
// again.
template <class REQ>
Routine LoadPage(REQ req, std::function<void(const Page&)> show) {
    const PacketWait wait(eVtLock::CheckOnce);
    const PagePtr page = std::make_shared<Page>();
    const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetArticleIds_Nimbo<typename REQ::Reply>, page));
    co_await request;
    if (!request.IsSuccess()) co_return;
    co_await LoadArticles(page);
    // An empty page is shown, too, so that the window learns that there are no posts here. With
    // ids but no articles, the second request has failed, and nothing is shown.
    if (page->ids.empty() || !page->articles.IsNone()) show(*page);
}

// Passes received beside the articles, because their number can differ: notices are among the
// articles, and deleted posts may be missing. If the window isn't shown when the page arrives, the
// page is dropped.
std::function<void(const Page&)> ToMainWindow(const ListPage& place, bool isMine) {
    return [=](const Page& page) {
        if (VtUIWindowTimelineMain* window = VtUIMode::WindowTimelineMain().IfShown())
            window->AddPage(place, isMine, page.articles, page.received);
    };
}

void OnRes_GetRecommendHashTags_Nimbo(CDUser&, const GetRecommendHashTagsRes& res) {
    if (VtUIWindowTimelineHashTagList* window = VtUIMode::WindowTimelineHashTagList().IfShown())
        window->SetTagList({res.hashTags.begin(), res.hashTags.end()});
}

void OnRes_GetLoveReaderIds_Nimbo(CDUser&, const GetLoveReaderIdsRes&) {}

void OnRes_GetLoveReaders_Nimbo(CDUser&, const GetLoveReadersRes& res, Text articleId, ListPage page) {
    // The reply has the current love count, so the stored post is updated as well as the list. A
    // post that the manager doesn't find is skipped.
    if (const SharedArticle article = VtTimelineMgr::Get()->FindArticle(articleId)) {
        article->loveCount = res.loveCount;
        VtTimelineMgr::Get()->ShowChanges(*article);
    }
    if (VtUIWindowTimelineSympathyList* window = VtUIMode::WindowTimelineSympathyList())
        window->SetLovePlayers(page, res.players, res.loveCount);
}

void OnRes_GetLoveCommentReaders_Nimbo(CDUser&, const GetLoveCommentReadersRes& res, Text articleId, int32_t commentNo,
                                       ListPage page) {
    // The post's id is passed along with commentNo, because the player may have opened another
    // post before the reply came.
    if (VtUIWindowArticlePost* post = timelinePlace.getPost())
        post->UpdateCommentLoveCount(articleId, commentNo, res.loveCount);
    if (VtUIWindowTimelineSympathyList* window = VtUIMode::WindowTimelineSympathyList())
        window->SetLovePlayers(page, res.players, res.loveCount);
}

void OnRes_GetSharingReaders_Nimbo(CDUser&, const GetSharingReadersRes& res, ListPage page) {
    if (VtUIWindowTimelineSympathyList* window = VtUIMode::WindowTimelineSympathyList())
        window->SetLovePlayers(page, res.players, res.sharingCount);
}

// The developer mode, in which the posts come from a database on the device

SharedArticle SetByArticle(const VtDBGameFeedArticle& stored) {
    Article article;
    article.articleId = stored.articleId;
    article.authorId = stored.authorId;
    article.nickname = stored.nickname;
    article.level = stored.level;
    article.type = Article::Type::GAME_FEED;
    article.content = stored.content;
    // The stored date is in local time, whereas regTime is in UTC milliseconds, so it is converted
    // to UTC first.
    article.regTime = VtUtil::LocalToUtc(stored.regDate).ToUnixMilliseconds();
    article.loveCount = stored.loveCount;
    article.commentCount = stored.commentCount;
    article.openLevel = stored.openLevel;
    article.canComment = article.canLove = true;
    article.imageUrl = stored.imageUrl;
    GameFeed& feed = article.gameFeed.Make();
    feed.type = stored.type;
    feed.value1 = stored.value1;
    feed.value2 = stored.value2;
    feed.tags = stored.tag;
    return VtTimelineMgr::Get()->SetByArticle(article);
}

void Res_Timeline_GetArticleIds_Client(CDUser&, const RES_TIMELINE_GET_ARTICLE_IDS& res, PagePtr page) {
    page->ids = res.articleIds;
    page->received = res.articleIds.size();
}

void Res_Timeline_GetArticles_Client(CDUser&, const RES_TIMELINE_GET_ARTICLES& res, PagePtr page) {
    // Replaces none by an empty list before posts are added, so a reply without posts still counts
    // as loaded.
    page->articles = List<SharedArticle>::Empty();
    for (const VtDBGameFeedArticle& article : res.GFarticleIds) page->articles.push_back(SetByArticle(article));
}

// Loads a page of posts in the developer mode. With isMine, only the player's own posts are kept.
Routine LoadPage_Client(ListPage place, bool isMine) {
    const PacketWait wait(eVtLock::CheckOnce);
    const PagePtr page = std::make_shared<Page>();
    auto ids = AskFor<REQ_TIMELINE_GET_ARTICLE_IDS>(place);
    ids.readerId = MyId();
    co_await VtNetwork::Request(ids, OnSuccess(Res_Timeline_GetArticleIds_Client, page));
    REQ_TIMELINE_GET_ARTICLES articles;
    articles.readerId = MyId();
    articles.articleIds = page->ids;
    if (!page->ids.empty()) co_await VtNetwork::Request(articles, OnSuccess(Res_Timeline_GetArticles_Client, page));
    // The request for ids names no author, so other players' posts are removed here. The received
    // count stays as it was: if 3 of 20 posts are the player's, the window gets 3 articles and a
    // received of 20.
    if (isMine) std::erase_if(page->articles, [](const SharedArticle& one) { return one->authorId != MyId(); });
    ToMainWindow(place, isMine)(*page);
}

}  // namespace

Routine VtRequest::_Timeline_GetArticleIds(ListPage page) {
    if (IsDeveloperMode()) return LoadPage_Client(page, false);
    return LoadPage(AskFor<GetArticleIdsReq>(page), ToMainWindow(page, false));
}

Routine VtRequest::_Timeline_GetArticleIdsOfAuthor(ListPage page) {
    if (IsDeveloperMode()) return LoadPage_Client(page, true);
    auto req = AskFor<GetArticleIdsOfAuthorReq>(page);
    req.authorId = MyId();
    return LoadPage(req, ToMainWindow(page, true));
}

Routine VtRequest::_Timeline_GetArticleIdsByHashTagReq(Text hashTag, ListPage page) {
    auto req = AskFor<GetArticleIdsByHashTagReq>(page);
    req.hashTag = hashTag;
    return LoadPage(req, [page](const Page& found) {
        if (VtUIWindowTimelineHashTagResult* window = VtUIMode::WindowTimelineHashTagResult())
            window->AddPage(page, found.articles, found.received);
    });
}

Routine VtRequest::_Timeline_GetRecommendHashTagsReq() {
    const PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(GetRecommendHashTagsReq(), OnSuccess(OnRes_GetRecommendHashTags_Nimbo));
}

Routine VtRequest::_Timeline_GetArticles(List<Text> articleIds) {
    // No window is involved: the posts end up in VtTimelineMgr, and the Page only carries the ids
    // and the replies.
    const PagePtr page = std::make_shared<Page>();
    page->ids = articleIds;
    co_await LoadArticles(page);
}

Routine VtRequest::_Timeline_GetLoveReaderIds(Text articleId) {
    const PacketWait wait(eVtLock::CheckOnce);
    GetLoveReaderIdsReq req;
    req.articeId = articleId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetLoveReaderIds_Nimbo));
}

Routine VtRequest::_Timeline_GetLoveReaders(Text articleId, ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = AskFor<GetLoveReadersReq>(page);
    req.articeId = articleId;
    // If the post no longer exists on the server, the forgetting callback removes it from the
    // timeline's windows.
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_GetLoveReaders_Nimbo, articleId, page)));
}

Routine VtRequest::_Timeline_GetLoveCommentReaders(Text articleId, int32_t commentNo, ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = AskFor<GetLoveCommentReadersReq>(page);
    req.articeId = articleId;
    req.commentNo = commentNo;
    // Serves only to identify the comment to forget, so just the two ids are filled in.
    Comment comment;
    comment.articleId = articleId;
    comment.commentNo = commentNo;
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(comment),
                        OnSuccess(OnRes_GetLoveCommentReaders_Nimbo, articleId, commentNo, page)));
}

Routine VtRequest::_Timeline_GetSharingReaders(Text articleId, ListPage page) {
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = AskFor<GetSharingReadersReq>(page);
    req.articeId = articleId;
    // The reply handler gets no articleId, unlike the one for love readers, because it changes no
    // stored post, only the list.
    co_await VtNetwork::RequestNimbo(
        req, UnlessGone(timelinePlace.forgetting(articleId), OnSuccess(OnRes_GetSharingReaders_Nimbo, page)));
}
