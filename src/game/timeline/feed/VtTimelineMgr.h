// The articles shown in the windows of the timeline and of the guild's board. There is only one object for each
// article. All lists, menus and comment windows share this object, so a change appears in all of them.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "game/player/SharedContext.h"

struct AdminArticleReadInfo;
struct Article;

using SharedArticle = std::shared_ptr<Article>;

class VtTimelineMgr final : public SharedContext<VtTimelineMgr> {
public:
    // Add or update articles that the server has sent. In articles by the operators, regTime becomes the time of the
    // first download.
    SharedArticle SetByArticle(const Article& article);
    List<SharedArticle> SetByArticle(const List<Article>& articles);
    // The article with this id; null if it hasn't been loaded.
    SharedArticle FindArticle(const Text& articleId) const;
    // Removes an article, also from the posts that share it.
    void RemoveArticle(const Text& articleId);
    void RemoveAuthor(const Text& playerId);
    // Updates the name and main photo on a player's articles.
    void UpdateAuthor(const Text& playerId, const Text& nickname, const Text& photo);
    // Updates the heart and the love count of an article on the screen, without waiting for the server.
    void SetLoved(const Text& articleId, bool isLoved);
    // Forgets the articles that no window shows any more. Called when a list of posts is reloaded or closed.
    void ArticleClear();

    // Redraws the rows that show the article. Call it after changing the article.
    void ShowChanges(const Article& article) { onChanged(article); }
    Event<const Article&> onChanged;

private:
    void RemoveIf(const std::function<bool(const Article&)>& isGone);

    std::unordered_map<Text, SharedArticle> mArticleList;
    std::shared_ptr<AdminArticleReadInfo> adminReadInfo;  // loaded when it is needed
};
