// The data of the windows that list the players in a channel of the square or the guild hall.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDChannelMembers : public Context {
    CLASS_TYPE(CDChannelMembers)

public:
    OBSERVABLE(int64_t, ChannelID, 0)
    OBSERVABLE(int32_t, PlayerCount, 0)  // including the local player
    OBSERVABLE(int32_t, PlayerMaxCount, 0)
    OBSERVABLE(bool, IsAlone, true)  // the list of other players is empty
};

class CDChannelInfo final : public CDChannelMembers, public SharedContext<CDChannelInfo> {
    CLASS_TYPE(CDChannelInfo)
};

class CDGuildChannelInfo final : public CDChannelMembers, public SharedContext<CDGuildChannelInfo> {
    CLASS_TYPE(CDGuildChannelInfo)
};
