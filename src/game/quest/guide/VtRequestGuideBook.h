// Requests of the guide book.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads how well the villagers like the player, and whom the player has met.
Routine _GetNPCGFinfo();
// Remembers that these villagers are no longer new in the guide book.
Routine SaveNpcBookTags(std::vector<int32_t> npcIds);

}  // namespace VtRequest
