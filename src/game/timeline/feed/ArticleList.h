// A list of articles in a window: a tab of the timeline or of the guild's board, or the articles with a hashtag.
#pragma once

#include "game/timeline/feed/VtTimelineMgr.h"
#include "ui/layout/PagedList.h"

enum class eVtWindowType : int32_t;

// Makes an article's row for a list, or for the top of the article's comments. The layout must have the cells
// Timeline/Post, Timeline/Event and Timeline/Banner.
PagedList::Row MakeArticleRow(const SharedArticle& article, eVtWindowType window);

class ArticleList : public PagedList {
public:
    explicit ArticleList(eVtWindowType window) : window(window) {}

    // Calls AddPage, but skips articles that the player has reported or hidden. `received` also counts these articles.
    bool AddArticles(const ListPage& page, std::vector<SharedArticle> articles, size_t received);
    void AddArticle(const SharedArticle& article) { AddFirst(MakeArticleRow(article, window)); }
    // Removes all articles by one author, for example when the player blocks this author.
    void RemoveAuthor(const Text& playerId);

private:
    const eVtWindowType window;
};
