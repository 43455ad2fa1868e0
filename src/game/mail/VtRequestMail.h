// Requests that claim mail attachments. The platform stores the mails. The game server grants a mail's items, and then
// deletes the mail from the platform.
#pragma once

#include "engine/base/Containers.h"

namespace VtRequest {

// Claims one mail's item. If the server doesn't grant the item, the player sees a message.
void GetAttachedBenefitReq(const std::string& messageId, int32_t ItemID, int32_t ItemCount);
// Claims several mails' items; the three lists are parallel. If some items aren't granted, the player sees a message.
void GetAttachedBenefitsReq(List<Text> messageIds, List<int32_t> itemIds, List<int32_t> amounts);

}  // namespace VtRequest
