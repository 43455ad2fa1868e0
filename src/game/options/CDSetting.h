// What the options window offers beside the stored options.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDSetting final : public Context, public SharedContext<CDSetting> {
    CLASS_TYPE(CDSetting)

public:
    // Whether the player follows the game's channel in the messenger, and whether that is offered.
    OBSERVABLE(bool, IsOrrinChannelFriend, false)
    OBSERVABLE(bool, IsShowAddOrrinChannelFriend, false)
};
