// The requests for the list of the guild's members, and for checking in.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _Get_Guild_List(Text guildId);
// Checks in for the day.
Routine _Attend_GuildMember();

}  // namespace VtRequest
