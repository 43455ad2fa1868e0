// A post of the timeline with its comments, and one of the guild's board.
#pragma once

#include "game/timeline/comments/VtUIWindowArticlePost.h"

class VtUIWindowTimelinePost final : public VtUIWindowArticlePost {
    CLASS_TYPE(VtUIWindowTimelinePost)

public:
    VtUIWindowTimelinePost();
};

class VtUIWindowGuildTimeLinePost final : public VtUIWindowArticlePost {
    CLASS_TYPE(VtUIWindowGuildTimeLinePost)

public:
    VtUIWindowGuildTimeLinePost();
};
