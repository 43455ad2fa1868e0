// Requests for the shops' lists.
#pragma once

#include "engine/scene/Routine.h"

enum class Goods_BuyPlaceType : int32_t;

namespace VtRequest {

Routine _TagUpdate_Get_SetGoods();
Routine _Get_SeasonOffInfoGoods();
Routine _Get_GuildSetInfoGoods();
Routine _LuckyBox_GetLuckyBox();

// Loads the goods of the NPC shop. The start of play waits for the flag, which is set once the request has ended.
Routine _GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset);
inline bool IsRequest_GetShopNpc_GoodsList = true;

// Buys goods of a shop. The reply closes the item information.
Routine _Item_Buying(Goods_BuyPlaceType buyPlace, int32_t goodsId, int32_t itemId = 0, int32_t itemValue = 0,
                     int32_t shopSetId = 0, int32_t promotionId = 0);
// Buys the next slots of the market stall.
Routine _Market_Open_Slot();

}  // namespace VtRequest
