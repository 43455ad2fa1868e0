// The requests about pets.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Buys the next size of the pet house.
Routine _ExpendPetHouse();
Routine _ChangePetName(int64_t petUid, bool isFree, std::string petName);

}  // namespace VtRequest
