// The requests about pets.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Buys the next size of the pet house.
Routine _ExpendPetHouse();

}  // namespace VtRequest
