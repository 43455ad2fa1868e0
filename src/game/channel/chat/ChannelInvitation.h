// Friends invite each other on the timeline to where they are: a channel of the square, or the hall of their guild.
#pragma once

#include "engine/base/Type.h"

namespace ChannelInvitation {

// Goes there, or says why that isn't possible. The host is the friend who sent the invitation.
void Accept(int64_t channelId, const Text& hostId);
// Whether the channel is a guild hall's. Those have no numbers that players know.
bool IsToHall(int64_t channelId);

}  // namespace ChannelInvitation
