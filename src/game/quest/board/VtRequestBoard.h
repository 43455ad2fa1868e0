// Loads the request board, and tells the server what the player does there. Check limits and balances before you queue
// one of these functions with VtTask::Request.
#pragma once

#include "engine/scene/Routine.h"

class CDRequestItem;

namespace VtRequest {

// Loads the board. If IsLock is true, the player's input is blocked until the reply arrives.
Routine _Get_Request_List(bool IsLock);

// Puts the player's own request on the board. CommissionValue is the fee; only the developer mode uses it.
Routine _Signup_Request(int32_t ItemId, int32_t ItemCount, int32_t PriceValue, int64_t CommissionValue);
Routine _Get_RecentRequestSaleSummary(int32_t ItemId);
Routine _SetShareTimeUserPlayerRequest(std::string requestId);

// Others' requests (VtRequestBoardOthers.cpp)

// Loads a player's profile, and shows their request with their avatar.
Routine _GetProfile_RequestInfo(std::shared_ptr<CDRequestItem> item);
// Hands over the items that the request asks for.
Routine _Accept_Request(std::shared_ptr<CDRequestItem> item);
// Declines somebody's request, or takes back the player's own.
Routine _GiveUp_Request(std::shared_ptr<CDRequestItem> item);
Routine _GiveUpAllRequest_Nimbo();
// If useCash is true, pays to end the wait for a new request on the board. If not, removes a request that is no longer
// open.
Routine _Reset_Request(std::shared_ptr<CDRequestItem> item, bool useCash);
// For the developer mode only: collects the items that others gave for the player's request.
Routine _Receive_Request(std::shared_ptr<CDRequestItem> item);

Routine _GetRequestBoardHotTime();

}  // namespace VtRequest
