// The windows that show a post with its comments: one for the timeline, and one for the guild's board.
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
