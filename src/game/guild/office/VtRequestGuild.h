// The requests of guilds.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _RequestGuildGameData(bool reload);
Routine _ConfirmRejectJoinGuild();
Routine _RequestRecoverContribution(bool isRecover);
// Loads the guild's stock, and lets the set window buy its greenhouses unless the guild has one of them.
Routine _CheckExistingGreenHouse();

}  // namespace VtRequest
