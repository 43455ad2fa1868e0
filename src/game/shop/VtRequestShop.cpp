/*
 * Calls NotBuilt in each request, then ends the routine with co_return, which makes the function a
 * coroutine.
 */
#include "game/shop/VtRequestShop.h"

#include "game/NotBuilt.h"

Routine VtRequest::_Get_SeasonOffInfoGoods() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Get_GuildSetInfoGoods() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GetShopNpc_GoodsList(bool isForce, bool isByLevelUp, bool isDailyReset) {
    NotBuilt();
    co_return;
}
