// The requests with which the player enters and leaves the hall of their guild.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Leaves the shared field that the player is in, loads the hall's data, joins its channel and shows it. After the guild
// has grown, `reload` only brings the new zones.
Routine _RequestEnterGuildLounge(bool reload);
Routine _GuildLoungeLeaveReq();

}  // namespace VtRequest
