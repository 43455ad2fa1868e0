// Sending presents to other players, and the list of those sent. In the developer mode nothing is sent.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

class ListPage;

namespace VtRequest {

// Loads a page for the history window.
Routine _GetPresentHistoryReq(ListPage page);
Routine _BuyPresentGoodsReq(int32_t presentShopId, std::string receiverId, std::string message);

}  // namespace VtRequest
