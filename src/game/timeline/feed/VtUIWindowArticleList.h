// A window with two tabs: everybody's posts, and the player's own posts. The windows of the timeline and of the guild's
// board derive from this class.
#pragma once

#include "game/timeline/feed/ArticleList.h"
#include "ui/window/VtUIWindow.h"

class Toggle;
struct ArticlePlace;

class VtUIWindowArticleList : public VtUIWindow {
    CLASS_TYPE(VtUIWindowArticleList)

public:
    VtUIWindowArticleList(const ArticlePlace& place, eVtWindowType window);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Empties both tabs, and loads the open one again.
    virtual void RefrestList();
    bool IsArticleAllShow() const;
    void OnClickArticleListType();
    void OnButton_Write();

    // Adds a page that the server has sent for a tab, see ArticleList::AddArticles.
    void AddPage(const ListPage& page, bool isMine, std::vector<SharedArticle> articles, size_t received);
    // Adds a post that the player has written. The rows on the screen stay in place.
    virtual void AddArticle(const SharedArticle& article);
    void RemoveLayoutItem(const Text& articleId);
    // Removes the posts of somebody whom the player has blocked, or who blocks the player.
    void RefreshBlockUser(const Text& playerId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> ArticleScrollView;
    Ref<Toggle> ToggleArticleAll;

protected:
    void ShowTab(bool keepPosition);

private:
    ArticleList& Shown() { return IsArticleAllShow() ? all : mine; }
    void ShowWhetherEmpty();

    const ArticlePlace& place;
    ArticleList all, mine;
};
