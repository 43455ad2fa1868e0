// The choices in the menu of an article or a comment, on the timeline and on the guild's board.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDTimelineSetting final : public Context, public SharedContext<CDTimelineSetting> {
    CLASS_TYPE(CDTimelineSetting)

public:
    OBSERVABLE(bool, IsShare, false)
    OBSERVABLE(bool, IsDelete, false)
    OBSERVABLE(bool, IsHide, false)
    OBSERVABLE(bool, IsReport, false)
};
