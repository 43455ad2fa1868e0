// The menus of a post or a comment: one for the timeline, and one for the guild's board.
#pragma once

#include "game/timeline/comments/VtUIWindowArticleSetting.h"

class VtUIWindowTimelineSetting final : public VtUIWindowArticleSetting {
    CLASS_TYPE(VtUIWindowTimelineSetting)

public:
    VtUIWindowTimelineSetting();
};

class VtUIWindowGuildTimeLineSetting final : public VtUIWindowArticleSetting {
    CLASS_TYPE(VtUIWindowGuildTimeLineSetting)

public:
    VtUIWindowGuildTimeLineSetting();
};
