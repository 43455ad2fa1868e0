// The requests for lucky boxes. To buy a draw, call VtLuckyBoxMgr::BuyLuckyBox, which checks the purchase first.
#pragma once

#include "engine/scene/Routine.h"
#include "game/shop/lucky/VtLuckyBoxData.h"

namespace VtRequest {

// Reloads the catalogue. The player sees an error message only if the session has ended.
Routine _LuckyBox_GetLuckyBox();
// Loads how often each prize of a box was given out today. Then fills the list of prizes in VtUIWindowLuckyBoxInfo,
// even if the request has failed.
Routine _Daily_LuckyBoxRewardCount(int32_t luckyBoxId);
// Buys one draw, or ten if bBuyTen is set. With bUseTicket, buys fewer than ten if the player doesn't have enough
// tickets.
Routine _Buy_LuckyBox(LuckyBoxPtr box, bool bUseTicket, bool bBuyTen, bool bAdBuy);
// Exchanges mileage points for a chosen prize.
Routine _ChangeMPointToItem(int32_t luckyBoxId, int32_t luckyBoxRewardId);

}  // namespace VtRequest
