/*
 * Turns articles into rows, choosing the kind of cell and using the article ID as the row's key.
 * ArticleList sorts and filters a received page before handing it to PagedList.
 */
#include "game/timeline/feed/ArticleList.h"

#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/timeline.h"

using ArticleSlotData = VtUILayoutTimelineArticleSlot::ArticleSlotData;

PagedList::Row MakeArticleRow(const SharedArticle& article, eVtWindowType window) {
    const Type* cell = &VtUILayoutTimelineArticleSlot::type;
    // Only the timeline's post window counts as whole; the guild's post window doesn't.
    const bool isWhole = window == eVtWindowType::TimeLine_post;
    if (article->gameFeed || (isWhole && !article->adminBodyImageUrl.empty()))
        cell = &VtUILayoutTimelineEventSlot::type;
    // This check comes last and so overrides the one above: in a list, an image article from the
    // operators is a banner even if it has a game feed.
    if (article->type == Article::Type::ADMIN_IMAGE && !isWhole) cell = &VtUILayoutTimelineAdminBannerSlot::type;
    return {cell, std::make_shared<ArticleSlotData>(article, window), article->articleId};
}

bool ArticleList::AddArticles(const ListPage& page, std::vector<SharedArticle> articles, size_t received) {
    using enum ReadingHistory::PreferenceType;
    // Newest first. Articles with equal times keep the order in which they were received.
    std::ranges::stable_sort(articles, std::greater(), [](const SharedArticle& article) { return article->regTime; });
    std::vector<Row> rows;
    for (const SharedArticle& article : articles)
        if (article->preferenceType != REPORT && article->preferenceType != DISCARD)
            rows.push_back(MakeArticleRow(article, window));
    return AddPage(page, std::move(rows), received);
}

void ArticleList::RemoveAuthor(const Text& playerId) {
    RemoveIf<ArticleSlotData>([&](const ArticleSlotData& row) { return row.mArticle->authorId == playerId; });
}
