// The rankings of the guilds and of the player's guild mates.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads the ranking of the members, then calls _GetGuildRank, which loads that of the guilds and opens the window.
Routine _Get_Guild_Member_List_For_Ranking(Text guildId);
Routine _GetGuildRank();

}  // namespace VtRequest
