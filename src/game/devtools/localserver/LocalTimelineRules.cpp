// The local server's answers about the timeline. The author of a post, comment or like is always the player who asks.
#include <ranges>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "game/devtools/localdb/LocalTimeline.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "generated/net/timeline.h"

using namespace LocalDB;

namespace {

// The timeline is returned by value, so a handler that changes it works on its own object and has
// to pass that object to Save for the change to be kept.
VtDBTimeline Load() { return VtGlobalLocalDBMgr::Get()->LoadTimeline(); }
void Save(const VtDBTimeline& timeline) { VtGlobalLocalDBMgr::Get()->SaveTimeline(timeline); }

// Copies one page out of a list. Negative arguments count as 0, and a page that runs past the end
// is cut short: of 5 entries, offset 3 and limit 10 give the last 2, and offset 8 gives an empty
// page.
template <class T>
List<T> CutPage(const List<T>& all, int32_t offset, int32_t limit) {
    auto page = List<T>::Empty();
    for (const T& one : all | std::views::drop(std::max(0, offset)) | std::views::take(std::max(0, limit)))
        page.push_back(one);
    return page;
}

// Lists the player's articles, the newest first.
VtCmdResult ListArticles(const REQ_TIMELINE_GET_ARTICLE_IDS& req) {
    List<Text> ids = GetArticleIds(Load(), req.userId);
    // The list is reversed before it is cut, so that offset 0 means the newest article.
    std::ranges::reverse(ids);
    RES_TIMELINE_GET_ARTICLE_IDS res;
    res.articleIds = CutPage(ids, req.offset, req.limit);
    return VtCmdResult(std::move(res));
}

VtCmdResult ReadArticles(const REQ_TIMELINE_GET_ARTICLES& req) {
    RES_TIMELINE_GET_ARTICLES res;
    res.GFarticleIds = GetArticles(Load(), req.userId, req.articleIds);
    return VtCmdResult(std::move(res));
}

VtCmdResult WriteArticle(const REQ_TIMELINE_WRITE_ARTICLE& req) {
    if (!req.GFWriteArticle) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    WriteGameFeedArticle written = *req.GFWriteArticle;
    written.authorId = req.userId;
    VtDBTimeline timeline = Load();
    AddArticle(timeline, written);
    Save(timeline);
    RES_TIMELINE_WRITE_ARTICLE res;
    res.GameFeedType = written.type;
    return VtCmdResult(std::move(res));
}

VtCmdResult LoveArticle(const REQ_TIMELINE_PREFER_ARTICLE& req) {
    VtDBTimeline timeline = Load();
    SetPreferArticle(timeline, req.articleId, req.userId, req.addOrSubtract);
    Save(timeline);
    return VtCmdResult(RES_TIMELINE_PREFER_ARTICLE());
}

VtCmdResult WriteComment(const REQ_TIMELINE_COMMENT_WRITE& req) {
    if (!req.Comment) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    ::WriteComment written = *req.Comment;
    written.authorId = req.userId;
    VtDBTimeline timeline = Load();
    AddComment(timeline, written);
    Save(timeline);
    RES_TIMELINE_COMMENT_WRITE res;
    // The reply returns the comment as the timeline now holds it. Taking the last entry relies on
    // AddComment appending to the article's list, the same order that ReadComments turns round.
    res.ArticleComment = GetComments(timeline, written.articleId).back();
    return VtCmdResult(std::move(res));
}

// Lists an article's comments, the newest first.
VtCmdResult ReadComments(const REQ_TIMELINE_GET_COMMENTS& req) {
    List<VtDBArticleComment> comments = GetComments(Load(), req.articleId);
    std::ranges::reverse(comments);
    RES_TIMELINE_GET_COMMENTS res;
    res.Comments = CutPage(comments, req.offset, req.limit);
    return VtCmdResult(std::move(res));
}

// Hands the handlers over to LocalRules during static initialisation. Nothing else refers to them,
// so a new handler also has to be named here.
const LocalRules rules{ListArticles, ReadArticles, WriteArticle, LoveArticle, WriteComment, ReadComments};

}  // namespace
