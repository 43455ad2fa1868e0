// The requests that change the player's perfumes. Queue them with VtTask::Request.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Uses a perfume from the bag. `removeItemId` is the id of a worn perfume that makes way for the new one, or 0.
Routine _UsePerfume(int32_t itemId, int32_t removeItemId);
Routine _RemovePerfume(int32_t itemId);
// Reports the expired perfumes to the server. After the reply, the top bar tells the player about them.
Routine _ExpiredPerfume();

}  // namespace VtRequest
