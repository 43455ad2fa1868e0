// What the popup of a completed achievement shows.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDAchieveResult final : public Context, public SharedContext<CDAchieveResult> {
    CLASS_TYPE(CDAchieveResult)

public:
    OBSERVABLE(bool, IsBtnShare, false)  // until the achievement has been posted
};
