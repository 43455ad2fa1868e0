// Friends invite each other on the timeline to where they are: a channel of the square, or the hall of their guild.
#pragma once

#include "engine/base/Type.h"

namespace ChannelInvitation {

// Goes there, or says why that isn't possible. The host is who has invited.
void Accept(int64_t channelId, const Text& hostId);
// The halls have no numbers that players know.
bool IsToHall(int64_t channelId);

}  // namespace ChannelInvitation
