// A player in the channel of the square or the guild hall.
#pragma once

#include "engine/scene/Object.h"
#include "generated/net/chat.h"

class VtObjectHandler;

struct ChannelPlayerInfo {
    Ref<VtObjectHandler> ObjectHandler;  // the avatar on the field
    PlayerInfo2 PlayerInfo_;
    bool bMyChar = false;
};
