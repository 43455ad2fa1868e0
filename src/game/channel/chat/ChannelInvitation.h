// Players can post invitations on the timeline. An invitation leads to a channel of the square, or to the guild hall.
#pragma once

#include "engine/base/Type.h"

namespace ChannelInvitation {

// Takes the player to the friend who sent the invitation (the host), or says why that isn't possible.
void Accept(int64_t channelId, const Text& hostId);
// Whether the channel belongs to a guild hall rather than to the square.
bool IsToHall(int64_t channelId);

}  // namespace ChannelInvitation
