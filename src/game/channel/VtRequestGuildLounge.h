// The requests with which the player enters and leaves the hall of their guild.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Takes the player to the guild hall, and joins the hall's channel. If `reload` is true, the player is already in the
// hall. Then the request only loads the hall's data again, because the guild has grown.
Routine _RequestEnterGuildLounge(bool reload);
Routine _GuildLoungeLeaveReq();

}  // namespace VtRequest
