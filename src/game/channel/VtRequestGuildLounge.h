// The requests with which the player enters and leaves the hall of their guild.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Takes the player to the guild hall. If `reload` is true, only loads the current hall's data again.
Routine _RequestEnterGuildLounge(bool reload);
Routine _GuildLoungeLeaveReq();

}  // namespace VtRequest
