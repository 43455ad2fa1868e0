// Tells the options window whether to show the coupon button, and how to show the messenger channel's button.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDSetting final : public Context, public SharedContext<CDSetting> {
    CLASS_TYPE(CDSetting)

public:
    OBSERVABLE(bool, ShowCoupon, false)
    OBSERVABLE(bool, IsOrrinChannelFriend, false)         // the player follows the game's messenger channel
    OBSERVABLE(bool, IsShowAddOrrinChannelFriend, false)  // the messenger channel's button shows a "new" badge
};
