// The requests of the NPC shop, except for the purchase, which all shops share (goods/VtRequestGoods.h).
#pragma once

#include "engine/scene/Routine.h"
#include "game/server/OnSuccess.h"

namespace VtRequest {

// Loads the list of goods. With isForce, the player pays to have the goods replaced.
Routine _GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset);
// Restocks sold-out goods at once. The player pays for this.
Routine _ShopNpc_GoodsPassStockTime(int32_t goodsId);

// Closes the item window, and tells the player that the shop's goods have changed.
void TellThatNpcGoodsHaveChanged();
// If cmdResult says that the shop no longer has the goods, tells the player, loads the new list and returns true.
bool LoadIfNpcGoodsHaveChanged(Ref_CmdResult cmdResult);

// Wraps the handler of a request's reply. The handler isn't called if LoadIfNpcGoodsHaveChanged returns true.
template <class RES>
VtNimboEvent<RES> UnlessNpcGoodsHaveChanged(VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        return LoadIfNpcGoodsHaveChanged(cmdResult) ? eCommonResponse::PassThrough
                                                    : handler.call(cmdResult, &res, subInfo);
    };
}

}  // namespace VtRequest
