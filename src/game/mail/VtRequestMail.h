// Takes what is attached to mails. The mails lie with the platform; the game server gives their items to the player and
// then removes them there.
#pragma once

#include "engine/base/Containers.h"

namespace VtRequest {

// One mail's item. What the server doesn't grant stays in its mail, and nobody hears of it.
void GetAttachedBenefitReq(const std::string& messageId, int32_t ItemID, int32_t ItemCount);
// Those of several mails; the three lists run side by side. The player is told when some remain.
void GetAttachedBenefitsReq(List<Text> messageIds, List<int32_t> itemIds, List<int32_t> amounts);

}  // namespace VtRequest
