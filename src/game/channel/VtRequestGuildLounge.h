// The way into the hall of the player's guild, and the notice of leaving it.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Leaves the shared field that the player is in, loads the hall's data, joins its channel and shows it. After the guild
// has grown, `reload` only brings the new zones.
Routine _RequestEnterGuildLounge(bool reload);
Routine _GuildLoungeLeaveReq();

}  // namespace VtRequest
