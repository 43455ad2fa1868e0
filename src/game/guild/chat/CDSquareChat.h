// What the square's chat window shows besides its lines.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDSquareChat final : public Context, public SharedContext<CDSquareChat> {
    CLASS_TYPE(CDSquareChat)

public:
    OBSERVABLE(bool, IsShowScrollDownBtn, false)  // the player has scrolled away from the newest line
    OBSERVABLE(int32_t, UserCount, 0)             // players in the channel, this one included
    OBSERVABLE(int32_t, ChannelMaxCount, 0)
    OBSERVABLE(Text, ChannelID, "")
};
