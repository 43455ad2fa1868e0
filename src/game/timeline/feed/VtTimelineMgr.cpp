#include "game/timeline/feed/VtTimelineMgr.h"

#include "generated/net/timeline.h"

SharedArticle VtTimelineMgr::SetByArticle(const Article& article) {
    SharedArticle& known = mArticleList[article.articleId];
    if (!known) return known = std::make_shared<Article>(article);
    *known = article;
    ShowChanges(*known);
    return known;
}

SharedArticle VtTimelineMgr::FindArticle(const Text& articleId) const {
    const auto found = mArticleList.find(articleId);
    return found == mArticleList.end() ? nullptr : found->second;
}

void VtTimelineMgr::UpdateProfileUrl(const Text& playerId, const Text& url) {
    for (const auto& [id, article] : mArticleList) {
        if (article->authorId != playerId) continue;
        article->profileUrl = url;
        ShowChanges(*article);
    }
}

void VtTimelineMgr::ArticleClear() {
    std::erase_if(mArticleList, [](const auto& entry) { return entry.second.use_count() == 1; });
}
