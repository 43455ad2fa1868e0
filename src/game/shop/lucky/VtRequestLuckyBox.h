// The requests of the lucky boxes. VtLuckyBoxMgr checks a purchase and asks the player before it queues one.
#pragma once

#include "engine/scene/Routine.h"
#include "game/shop/lucky/VtLuckyBoxData.h"

namespace VtRequest {

// Reloads the catalogue. A failure is silent, unless the session has ended.
Routine _LuckyBox_GetLuckyBox();
// Loads how often a box's goods have been given out today. The information window then lists the goods, even after a
// failure.
Routine _Daily_LuckyBoxRewardCount(int32_t luckyBoxId);
// Buys one draw or, with bBuyTen, ten. With bUseTicket, it buys fewer if the player's tickets don't pay for ten.
Routine _Buy_LuckyBox(LuckyBoxPtr box, bool bUseTicket, bool bBuyTen, bool bAdBuy);
// Exchanges mileage points for a chosen prize.
Routine _ChangeMPointToItem(int32_t luckyBoxId, int32_t luckyBoxRewardId);

}  // namespace VtRequest
