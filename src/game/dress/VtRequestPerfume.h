// The requests that change the player's perfumes. Queue them with VtTask::Request.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Uses a perfume from the bag, in place of a worn one or, for 0, in a free slot. The replaced one is marked
// RemoveByClient for as long as the request runs.
Routine _UsePerfume(int32_t itemId, int32_t removeItemId);
Routine _RemovePerfume(int32_t itemId);
// Tells the server that the notices of expired perfumes are being shown.
Routine _ExpiredPerfume();

}  // namespace VtRequest
