// The requests of guilds.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _RequestGuildGameData(bool reload);
Routine _ConfirmRejectJoinGuild();
Routine _RequestRecoverContribution(bool isRecover);

}  // namespace VtRequest
