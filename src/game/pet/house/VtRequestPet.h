// The requests about pets.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Buys the next size of the pet house.
Routine _ExpendPetHouse();
// Takes what the pet has found on its exploration.
Routine _ConfirmExplorePet(int64_t petUid);
Routine _ChangePetName(int64_t petUid, bool isFree, std::string petName);

}  // namespace VtRequest
