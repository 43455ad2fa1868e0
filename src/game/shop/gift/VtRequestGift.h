// Sends presents to other players, and loads the list of sent presents. In the developer mode, these functions do
// nothing.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

class ListPage;

namespace VtRequest {

// Loads a page for the history window.
Routine _GetPresentHistoryReq(ListPage page);
Routine _BuyPresentGoodsReq(int32_t presentShopId, std::string receiverId, std::string message);

}  // namespace VtRequest
