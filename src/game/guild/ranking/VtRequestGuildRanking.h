// The rankings of the guilds and of the player's guild mates.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads both rankings one after the other, and opens their window.
Routine _Get_Guild_Member_List_For_Ranking(Text guildId);
Routine _GetGuildRank();

}  // namespace VtRequest
