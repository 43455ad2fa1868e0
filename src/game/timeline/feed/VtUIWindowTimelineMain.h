// The timeline: the posts that the server selects for the player, and the operators' news.
#pragma once

#include "game/timeline/feed/VtUIWindowArticleList.h"

class VtUIWindowTimelineMain final : public VtUIWindowArticleList {
    CLASS_TYPE(VtUIWindowTimelineMain)

public:
    VtUIWindowTimelineMain();

    // Also marks the new posts as seen, so the main menu's badge no longer counts them.
    void RefrestList() override;
    // Also scrolls to the new post.
    void AddArticle(const SharedArticle& article) override;
    // Adds 1 to the post's number of shares. Called when the player has shared the post.
    void AddShareTargetArticle(const Text& articleId);
};
