// The requests of the lucky boxes. VtLuckyBoxMgr checks a purchase and asks the player before it queues one.
#pragma once

#include "engine/scene/Routine.h"
#include "game/shop/lucky/VtLuckyBoxData.h"

namespace VtRequest {

// Reloads the catalogue. A failure is silent, unless the session has ended.
Routine _LuckyBox_GetLuckyBox();
// Loads today's counts of a box's goods. However it ends, the information window then lists the goods.
Routine _Daily_LuckyBoxRewardCount(int32_t luckyBoxId);
// Draws. "Ten" with tickets are as many as the tickets pay for, at most ten.
Routine _Buy_LuckyBox(LuckyBoxPtr box, bool bUseTicket, bool bBuyTen, bool bAdBuy);
// Takes a chosen prize for mileage points.
Routine _ChangeMPointToItem(int32_t luckyBoxId, int32_t luckyBoxRewardId);

}  // namespace VtRequest
