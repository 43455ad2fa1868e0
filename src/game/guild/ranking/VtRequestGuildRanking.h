// The rankings of the guilds and of the player's guild mates.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads and ranks the guild's members, and then calls _GetGuildRank.
Routine _Get_Guild_Member_List_For_Ranking(Text guildId);
// Loads the ranking of the guilds, and opens the window.
Routine _GetGuildRank();

}  // namespace VtRequest
