// Requests for the shops' lists.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _Get_SeasonOffInfoGoods();
Routine _Get_GuildSetInfoGoods();

// Loads the goods of the NPC shop. The start of play waits for the flag, which is set once the request has ended.
Routine _GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset);
inline bool IsRequest_GetShopNpc_GoodsList = true;

}  // namespace VtRequest
