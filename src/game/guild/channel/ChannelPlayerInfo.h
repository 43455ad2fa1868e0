// A player in the channel of the square or the guild hall.
#pragma once

#include "engine/scene/Object.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "generated/net/chat.h"

class VtObjectHandler;

struct ChannelPlayerInfo {
    Ref<VtObjectHandler> ObjectHandler;  // the avatar on the field; null for a player without a readable look
    PlayerInfo2 PlayerInfo_;
    bool bMyChar = false;
    bool bFriend = false;
    bool bGuild = false;               // in the player's own guild
    int64_t lastmessageId = 0;         // of the last chat line shown
    Box<Guild_PlayerData> PlayerData;  // what the player has published of themselves; none if that can't be read
    VtWaypointMap MovePaths;           // the last walk
};
