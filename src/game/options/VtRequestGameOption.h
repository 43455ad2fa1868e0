// The requests behind the options: who may send gifts, and a new nickname.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Changes the PresentAllowType of the player's profile. After a refusal the option shows the server's value again.
Routine EditAllowGift(int32_t presentAllowType);
// The nickname window takes the reply. The price only travels in the developer mode.
Routine _ChangeNickName(std::string nickName, int32_t cash);

}  // namespace VtRequest
