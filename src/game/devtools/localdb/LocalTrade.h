// What a local player trades: their offers on the market, and the goods that the villagers' shop has for them today.
#pragma once

#include <cstdint>

struct VtDBMarket;
struct VtDBMarketItem;
struct VtDBShopNpc;
struct VtDBShopNpcItem;
struct VtDBUser;

namespace LocalDB {

// Puts an offer on the market. The caller checks the number of offers, and takes the goods and the fee.
VtDBMarketItem& AddMarketItem(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t unitPrice,
                              int32_t skinColorIdA = 0, int32_t skinColorIdB = 0);
bool RemoveMarketItem(VtDBMarket& market, int64_t offerKey);
// Opens more places for offers. False if all are open.
bool MarketOpenSlot(VtDBMarket& market);

// Replaces all goods in the shop once a day. At other times, puts goods on sale if their waiting time is over.
void CheckShopNpcGoodsList(VtDBUser& user);
// Replaces all goods in the shop now, by those that are appointed for the weekday and by others picked at random. With
// isForceUpdate, the time of the next daily replacement stays as it is.
void SetShopNpcGoodsList(VtDBUser& user, bool isForceUpdate = false);
// Restocks the shop after a purchase: with the same goods if they are appointed for today, or else with goods picked at
// random. The player has to wait for them. Null if there is nothing to restock with.
VtDBShopNpcItem* ChangeShopGoodsbyBuying(VtDBUser& user, int32_t shopGoodsId);
// Ends the wait for goods at once. False if the player isn't waiting for them.
bool SetGoodsPassStockTime(VtDBShopNpc& shop, int32_t shopGoodsId);

}  // namespace LocalDB
