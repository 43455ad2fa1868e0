#include "game/shop/VtRequestShop.h"

#include "game/NotBuilt.h"

Routine VtRequest::_TagUpdate_Get_SetGoods() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Get_SeasonOffInfoGoods() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Get_GuildSetInfoGoods() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_LuckyBox_GetLuckyBox() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Item_Buying(Goods_BuyPlaceType buyPlace, int32_t goodsId, int32_t itemId, int32_t itemValue,
                                int32_t shopSetId, int32_t promotionId) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Market_Open_Slot() {
    NotBuilt();
    co_return;
}
