// The requests that change the bag and the dress room: selling items, using items, and buying more slots. Queue them
// with VtTask::Request.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// The item that the player sells or uses: a part of a stack, or one piece of clothing.
struct OwnedItem {
    int32_t itemId = 0;
    int32_t count = 1;
    int64_t stackClientKey = 0;
    std::optional<int64_t> uniqueKey;
};

Routine _Item_Sell(OwnedItem item);
// Uses an item. Only the developer mode has this request.
Routine _Item_Use(OwnedItem item);

// Buy the next expansion of the bag or the dress room. The reply handler closes the popup and announces the new slots.
Routine _Inven_Extend();
Routine _DressRoom_Inven_Extend();

}  // namespace VtRequest
