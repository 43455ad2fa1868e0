// The requests of the NPC shop. Its goods are bought with those of the other shops (goods/VtRequestGoods.h).
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads the goods. With isForce the server draws new ones for a price.
Routine _GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset);
// Pays for bringing back at once goods that are sold out.
Routine _ShopNpc_GoodsPassStockTime(int32_t goodsId);

}  // namespace VtRequest
