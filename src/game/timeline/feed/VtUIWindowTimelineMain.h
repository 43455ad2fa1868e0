// The timeline: posts of the player's friends and neighbours, and the operators' news.
#pragma once

#include "game/timeline/feed/VtUIWindowArticleList.h"

class VtUIWindowTimelineMain final : public VtUIWindowArticleList {
    CLASS_TYPE(VtUIWindowTimelineMain)

public:
    VtUIWindowTimelineMain();

    // The player has passed on this post.
    void AddShareTargetArticle(const Text& articleId);
};
