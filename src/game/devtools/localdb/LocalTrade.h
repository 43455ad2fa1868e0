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

// Draws the day's goods when they are due. Otherwise puts goods on sale whose waiting time is over.
void CheckShopNpcGoodsList(VtDBUser& user);
// Draws the day's goods now: those that are appointed for the weekday, and others by their weights. isForceUpdate keeps
// the time of the next draw.
void SetShopNpcGoodsList(VtDBUser& user, bool isForceUpdate = false);
// Replaces goods that were bought: by the same goods if they are appointed for today, and otherwise by others. They are
// on sale after a wait. Null if there are none.
VtDBShopNpcItem* ChangeShopGoodsbyBuying(VtDBUser& user, int32_t shopGoodsId);
// Ends the wait for goods at once. False if the player isn't waiting for them.
bool SetGoodsPassStockTime(VtDBShopNpc& shop, int32_t shopGoodsId);

}  // namespace LocalDB
