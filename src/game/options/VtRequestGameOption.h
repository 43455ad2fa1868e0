// The requests behind the options: a new nickname, and who may send gifts.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Changes the PresentAllowType of the player's profile. After a refusal the option shows the server's value again.
Routine EditAllowGift(int32_t presentAllowType);
// Changes the nickname. The nickname window shows the result. `cash` has no effect: the server knows the price.
Routine _ChangeNickName(std::string nickName, int32_t cash);

}  // namespace VtRequest
