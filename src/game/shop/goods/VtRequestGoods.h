// Buys goods in the shops. The caller first checks the player's money and asks for confirmation. If the server's
// discounts have changed, the game loads the new discounts and informs the player.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"
#include "game/analytics/TPRecords.h"

enum class Goods_BuyPlaceType : int32_t;
struct ContinuousBuyGoods;
struct DBC_ShopGoods;

namespace VtRequest {

// Returns the discounted price of goods. If goodsId is 0, this is the price of itemCount units of an item. Returns
// nothing if the goods or the item don't exist, or if the price is too large.
std::optional<int32_t> GetTotalPriceByItemBuy(int32_t goodsId, int32_t itemId, int32_t itemCount);

// An order for goods. If goodsId is 0, the player buys itemValue units of an item from a set or a promotion.
struct GoodsOrder {
    Goods_BuyPlaceType place{};
    int32_t goodsId = 0, itemId = 0, itemValue = 0;
    int32_t shopSetId = 0, promotionId = 0;
    std::optional<TPShopBuyInfo> report = {};  // sent to analytics after the purchase
};
// Sends an order. A successful purchase closes the item's information window.
Routine _Item_Buying(GoodsOrder order);
// Buys a bundle of the currency shop.
Routine _Item_Buying_ShopCash(int32_t goodsId);
// Buys the copies that the player has placed. Input stays locked until the field shows them.
Routine _Continuorus_Buy_Goods(Row<DBC_ShopGoods> goods, List<ContinuousBuyGoods> copies);
// Loads the discounts again, and updates or closes the windows that show prices.
// If isPlacing is true, this also cancels the placing of goods.
Routine _GetGoodsDiscountRate(bool isPlacing = false);

// Loads the sets of goods, and then refreshes their tab in the main shop, even after a failure.
Routine _Get_SetGoods();
// Loads the sets, and updates the shop's "new" tags.
Routine _TagUpdate_Get_SetGoods();

}  // namespace VtRequest
