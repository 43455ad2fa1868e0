// Friends invite each other on the timeline to where they are: a channel of the square, or the hall of their guild.
#pragma once

#include "engine/base/Type.h"

namespace ChannelInvitation {

// Takes the player to the friend who sent the invitation (the host), or says why that isn't possible.
void Accept(int64_t channelId, const Text& hostId);
// Whether the channel belongs to a guild hall rather than to the square.
bool IsToHall(int64_t channelId);

}  // namespace ChannelInvitation
