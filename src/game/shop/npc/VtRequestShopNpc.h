// The requests of the NPC shop. Its goods are bought with those of the other shops (goods/VtRequestGoods.h).
#pragma once

#include "engine/scene/Routine.h"
#include "game/server/OnSuccess.h"

namespace VtRequest {

// Loads the goods. With isForce the server draws new ones for a price.
Routine _GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset);
// Pays for bringing back at once goods that are sold out.
Routine _ShopNpc_GoodsPassStockTime(int32_t goodsId);

// Closes the goods that the player was looking at, and says that there are others.
void TellThatNpcGoodsHaveChanged();
// Whether the server has no such goods any more. Its day may begin a moment before the game's, and bring others.
bool LoadIfNpcGoodsHaveChanged(Ref_CmdResult cmdResult);

// For a request about certain goods. All else goes to the handler.
template <class RES>
VtNimboEvent<RES> UnlessNpcGoodsHaveChanged(VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        return LoadIfNpcGoodsHaveChanged(cmdResult) ? eCommonResponse::PassThrough
                                                    : handler.call(cmdResult, &res, subInfo);
    };
}

}  // namespace VtRequest
