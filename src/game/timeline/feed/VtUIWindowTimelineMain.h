// The timeline: posts of the player's friends and neighbours, and the operators' news.
#pragma once

#include "game/timeline/feed/VtUIWindowArticleList.h"

class VtUIWindowTimelineMain final : public VtUIWindowArticleList {
    CLASS_TYPE(VtUIWindowTimelineMain)

public:
    VtUIWindowTimelineMain();

    // Also marks the news as read, which the main menu counts.
    void RefrestList() override;
    // Goes to the new post.
    void AddArticle(const SharedArticle& article) override;
    // Called when the player has passed on this post.
    void AddShareTargetArticle(const Text& articleId);
};
