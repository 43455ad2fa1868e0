// The menu of what stands on the timeline, and of what stands on the guild's board.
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
