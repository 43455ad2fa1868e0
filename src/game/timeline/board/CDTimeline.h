// The timeline's articles, and how many of them are new.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDTimeline final : public Context, public SharedContext<CDTimeline> {
    CLASS_TYPE(CDTimeline)

public:
    OBSERVABLE(int32_t, NewArticleCount, 0)
    OBSERVABLE(int32_t, NoticeCount, 0)
};
