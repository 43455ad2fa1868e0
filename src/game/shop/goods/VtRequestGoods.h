// Buys goods of the shops. The caller checks the wallet and asks the player; the server checks the total that is
// sent. If the server has other discounts than the game, they are loaded again and the player is told.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"
#include "game/analytics/TPRecords.h"

enum class Goods_BuyPlaceType : int32_t;
struct ContinuousBuyGoods;
struct DBC_ShopGoods;

namespace VtRequest {

// The discounted price of goods. If goodsId is 0, it is that of itemCount pieces of an item. None if a row is missing,
// or if the price is too large.
std::optional<int32_t> GetTotalPriceByItemBuy(int32_t goodsId, int32_t itemId, int32_t itemCount);

// An order for goods. If goodsId is 0, it is for itemValue pieces of an item from a set or a promotion.
struct GoodsOrder {
    Goods_BuyPlaceType place{};
    int32_t goodsId = 0, itemId = 0, itemValue = 0;
    int32_t shopSetId = 0, promotionId = 0;
    std::optional<TPShopBuyInfo> report = {};  // for analytics, once it is bought
};
// Sends an order. The reply closes the item's information window.
Routine _Item_Buying(GoodsOrder order);
// Buys a bundle of the currency shop.
Routine _Item_Buying_ShopCash(int32_t goodsId);
// Buys the copies that the player has placed. Input stays locked until the field shows them.
Routine _Continuorus_Buy_Goods(Row<DBC_ShopGoods> goods, List<ContinuousBuyGoods> copies);
// Loads the discounts again, and closes what showed the old prices. isPlacing tells whether the player was just placing
// the goods that couldn't be bought.
Routine _GetGoodsDiscountRate(bool isPlacing = false);

// Loads the sets, and then refreshes the main shop's tab of sets, even after a failure.
Routine _Get_SetGoods();
// Loads the sets and lists the goods, to update the "new" tags.
Routine _TagUpdate_Get_SetGoods();

}  // namespace VtRequest
