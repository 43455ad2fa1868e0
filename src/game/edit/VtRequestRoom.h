// The requests about the player's rooms.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _Room_SetName(int32_t roomFieldUniqueKey, std::string roomName);

}  // namespace VtRequest
