// The requests with which the player enters and leaves the hall of their guild.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Leaves the square's channel if the player is in one, loads the hall's data, joins its channel and shows it. With
// `reload`, it only loads the zones that the hall has gained because the guild has grown.
Routine _RequestEnterGuildLounge(bool reload);
Routine _GuildLoungeLeaveReq();

}  // namespace VtRequest
