/*
 * Keeps one Article object for each id and overwrites that object when the server sends the
 * article again, so whoever holds the pointer sees the new content. Each change to an article ends
 * in ShowChanges, which raises onChanged for the rows on the screen. Posts that share another post
 * hold only its id and look it up here, so removing an article from the map is enough to take it
 * from them as well. ArticleClear uses the pointers' reference counts to tell which articles are
 * still in use.
 */
#include "game/timeline/feed/VtTimelineMgr.h"

#include "core/settings/VtServerConstants.h"
#include "game/timeline/feed/AdminArticleInfo.h"
#include "game/timeline/feed/GameFeedFacts.h"
#include "generated/net/timeline.h"
#include "ui/widgets/VtUtilForeignText.h"

SharedArticle VtTimelineMgr::SetByArticle(const Article& article) {
    return SetByArticle(List<Article>{article}).front();
}

List<SharedArticle> VtTimelineMgr::SetByArticle(const List<Article>& articles) {
    // The list of first downloads is read with the first batch and kept until ArticleClear drops
    // it. It is written back once for the whole batch, and only if the loop has made it longer.
    if (!adminReadInfo) adminReadInfo = std::make_shared<AdminArticleReadInfo>(LoadAdminArticleInfoList());
    const size_t seenBefore = adminReadInfo->Admininfolist.size();
    List<SharedArticle> shared = List<SharedArticle>::Empty();
    for (const Article& article : articles) {
        // For a new id, operator[] adds a null pointer, which is filled here. For a known id, the
        // object stays and only its content is replaced. Replacing the pointer instead would leave
        // rows with an outdated copy.
        SharedArticle& known = mArticleList[article.articleId];
        if (!known) known = std::make_shared<Article>();
        *known = article;
        // These changes must come after the assignment above, which overwrites regTime and content
        // with the server's values.
        if (article.type >= Article::Type::ADMIN_TEXT)
            known->regTime = GetFirstSeen(*adminReadInfo, article.articleId);
        else
            known->content = VtUtil::Tidy(article.content, VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX());
        shared.push_back(known);
        ShowChanges(*known);
    }
    if (adminReadInfo->Admininfolist.size() > seenBefore) SaveAdminArticleInfoList(*adminReadInfo);
    return shared;
}

SharedArticle VtTimelineMgr::FindArticle(const Text& articleId) const {
    const auto found = mArticleList.find(articleId);
    return found == mArticleList.end() ? nullptr : found->second;
}

void VtTimelineMgr::RemoveArticle(const Text& articleId) {
    RemoveIf([&](const Article& article) { return article.articleId == articleId; });
}

void VtTimelineMgr::RemoveAuthor(const Text& playerId) {
    RemoveIf([&](const Article& article) { return article.authorId == playerId; });
}

// The articles leave the map before the event is raised, because the rows call FindArticle to find
// out whether a shared post is gone. `gone` keeps the objects alive until the rows have been told.
void VtTimelineMgr::RemoveIf(const std::function<bool(const Article&)>& isGone) {
    std::vector<SharedArticle> gone;
    std::erase_if(mArticleList,
                  [&](const auto& entry) { return isGone(*entry.second) && (gone.push_back(entry.second), true); });
    for (const SharedArticle& article : gone) ShowChanges(*article);
}

void VtTimelineMgr::UpdateAuthor(const Text& playerId, const Text& nickname, const Text& photo) {
    for (const auto& [id, article] : mArticleList) {
        if (article->authorId != playerId) continue;
        article->nickname = nickname;
        article->profileUrl = photo;
        ShowChanges(*article);
    }
}

void VtTimelineMgr::SetLoved(const Text& articleId, bool isLoved) {
    using Preference = ReadingHistory::PreferenceType;
    const SharedArticle article = FindArticle(articleId);
    // Does nothing if the heart is already in the wanted state, so the count can't move twice.
    // With 5 hearts, the first call with true gives 6, and a second one leaves it at 6.
    if (!article || isLoved == (article->preferenceType == Preference::LOVE)) return;
    article->preferenceType = isLoved ? Preference::LOVE : Preference::NONE;
    article->loveCount += isLoved ? 1 : -1;
    ShowChanges(*article);
}

void VtTimelineMgr::ArticleClear() {
    adminReadInfo.reset();
    // Keeps a post only if it is on display or a displayed post shares it.
    List<Text> passedOn = List<Text>::Empty();
    // A count above 1 means that something besides the map holds the article. The shared ids are
    // collected in a pass of their own, because the map has no fixed order and a shared post could
    // otherwise be erased before the post that needs it.
    for (const auto& [id, article] : mArticleList)
        if (article.use_count() > 1) passedOn.push_back(GetSharedId(article->gameFeed));
    std::erase_if(mArticleList,
                  [&](const auto& entry) { return entry.second.use_count() == 1 && !passedOn.Contains(entry.first); });
}
