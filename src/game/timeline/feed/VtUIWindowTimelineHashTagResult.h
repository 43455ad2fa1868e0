// The window that lists the posts with a certain hashtag.
#pragma once

#include "game/timeline/feed/ArticleList.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineHashTagResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineHashTagResult)

public:
    VtUIWindowTimelineHashTagResult();

    // Finds the posts with a tag, which may begin with "#". The window opens when the first posts have arrived.
    void Open(const Text& tag);
    // Adds a page of the posts that were found, see ArticleList::AddArticles.
    void AddPage(const ListPage& page, std::vector<SharedArticle> articles, size_t received);
    void RemoveLayoutItem(const Text& articleId);
    // Removes the posts of somebody whom the player has blocked, or who blocks the player.
    void RefreshBlockUser(const Text& playerId);

    void OnShowAfter() override;
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> LayoutScrollView;  // set by the layout

private:
    ArticleList found;
};
