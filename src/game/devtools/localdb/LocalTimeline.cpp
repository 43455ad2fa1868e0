/*
 * Keeps the articles, comments and loves of a local timeline. Articles are stored by author and
 * then by id, while comments and loves are stored by article id alone. Writing a comment therefore
 * has to search all authors for the article whose count it updates. The readers' love and its
 * count are filled in only when GetArticles collects articles, and comment numbers only when
 * GetComments is called.
 */
#include "game/devtools/localdb/LocalTimeline.h"

#include "core/time/VtTimeSystem.h"
#include "engine/base/Format.h"
#include "generated/net/dbplayer.h"
#include "generated/net/timeline.h"

namespace LocalDB {

// Makes an article's id from its author and the time, plus a number if that id is taken already.
static Text MakeArticleId(const VtDBTimeline& timeline, const Text& authorId, Date now) {
    const auto* articles = timeline.ArticleDict.Find(authorId);
    const std::string id = Format("{0}-{1}", authorId, now.Format("yyyyMMddHHmmss"));
    std::string free = id;
    // If the id is taken, tries the endings -2, -3 and so on. Only the author's own articles are
    // compared, and a first article gets the plain id, since `articles` is null then.
    for (int32_t number = 2; articles && articles->Contains(free); ++number) free = Format("{0}-{1}", id, number);
    return free;
}

VtDBGameFeedArticle& AddArticle(VtDBTimeline& timeline, const WriteGameFeedArticle& written) {
    VtDBGameFeedArticle article;
    // The clock is read once, so both dates and the time in the id agree.
    article.regDate = article.modDate = VtTimeSystem::Now();
    article.articleId = MakeArticleId(timeline, written.authorId, article.regDate);
    article.authorId = written.authorId;
    article.nickname = written.nickname;
    article.level = written.level;
    article.type = written.type;
    article.content = written.content;
    article.openLevel = written.openLevel;
    article.imageUrl = written.imageUrl;
    article.tag = written.tag;
    article.value1 = written.value1;
    article.value2 = written.value2;
    // These texts aren't taken from `written`, so they are set to empty explicitly.
    for (Text* text : {&article.categoryId, &article.pushStep, &article.lang, &article.preferenceType,
                       &article.commentYn, &article.subscriptionState, &article.bestComment, &article.gameFeed})
        *text = "";
    return timeline.ArticleDict[written.authorId].Set(article.articleId, article);
}

// The comment is stored even if no author has an article with this id.
void AddComment(VtDBTimeline& timeline, const WriteComment& written) {
    VtDBArticleComment comment;
    comment.articleId = written.articleId;
    comment.commenterId = written.authorId;
    comment.content = written.content;
    comment.regDate = comment.modDate = VtTimeSystem::Now();
    comment.preferenceType = "";
    List<VtDBArticleComment>& comments = timeline.CommentDict[written.articleId];
    comments.push_back(std::move(comment));
    for (auto& [authorId, articles] : timeline.ArticleDict)
        if (VtDBGameFeedArticle* article = articles.Find(written.articleId))
            article->commentCount = int32_t(comments.size());
}

void SetPreferArticle(VtDBTimeline& timeline, const Text& articleId, const Text& readerId, bool loves) {
    // Without this return, the [] below would create an empty list for an article that nobody has
    // loved.
    if (!loves && !timeline.ArticleLoveDict.Contains(articleId)) return;
    List<Text>& readers = timeline.ArticleLoveDict[articleId];
    // Removing the reader first keeps each reader in the list at most once, so loving an article
    // twice still counts as one.
    std::erase(readers, readerId);
    if (loves) readers.push_back(readerId);
}

// An article without any loves gives DISCARD, the same as one that only others love.
Text GetPreferenceType(const VtDBTimeline& timeline, const Text& articleId, const Text& readerId) {
    const List<Text>* readers = timeline.ArticleLoveDict.Find(articleId);
    return readers && readers->Contains(readerId) ? "LOVE" : "DISCARD";
}

int32_t GetLoveCount(const VtDBTimeline& timeline, const Text& articleId) {
    const List<Text>* readers = timeline.ArticleLoveDict.Find(articleId);
    return readers ? int32_t(readers->size()) : 0;
}

List<Text> GetArticleIds(const VtDBTimeline& timeline, const Text& authorId) {
    const auto* articles = timeline.ArticleDict.Find(authorId);
    if (!articles) return {};
    auto ids = List<Text>::Empty();
    for (const auto& [id, article] : *articles) ids.push_back(id);
    return ids;
}

// The result follows the order of `articleIds` and leaves out unknown ids, so it can be shorter
// than the request. The author is also taken as the reader: preferenceType tells whether the
// authors love their own article.
List<VtDBGameFeedArticle> GetArticles(const VtDBTimeline& timeline, const Text& authorId,
                                      const List<Text>& articleIds) {
    const auto* articles = timeline.ArticleDict.Find(authorId);
    if (!articles) return {};
    auto found = List<VtDBGameFeedArticle>::Empty();
    for (const Text& id : articleIds) {
        const VtDBGameFeedArticle* article = articles->Find(id);
        if (!article) continue;
        found.push_back(*article);
        found.back().preferenceType = GetPreferenceType(timeline, id, authorId);
        found.back().loveCount = GetLoveCount(timeline, id);
    }
    return found;
}

List<VtDBArticleComment> GetComments(const VtDBTimeline& timeline, const Text& articleId) {
    const List<VtDBArticleComment>* found = timeline.CommentDict.Find(articleId);
    auto comments = found ? *found : List<VtDBArticleComment>();
    int32_t number = 0;
    // Numbers follow the order in which the comments were written, so three comments get 1, 2 and
    // 3. They are assigned anew at each call and not saved in the timeline.
    for (VtDBArticleComment& comment : comments) comment.commentNo = ++number;
    return comments;
}

}  // namespace LocalDB
