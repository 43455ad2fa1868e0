// Requests of the guide book.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads how well the villagers like the player, and whom the player has met.
Routine _GetNPCGFinfo();
// Remembers that the player has seen these villagers' pages.
Routine SaveNpcBookTags(std::vector<int32_t> npcIds);

}  // namespace VtRequest
