// The badges and locks of the main menu.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDMainMenu final : public Context, public SharedContext<CDMainMenu> {
    CLASS_TYPE(CDMainMenu)

public:
    OBSERVABLE(int32_t, TimelineAlarmCount, 0)
    OBSERVABLE(int32_t, SocialAlarmCount, 0)  // the timeline and the guest book together
    OBSERVABLE(bool, GuideBook_ShowNewBadge, false)
};
