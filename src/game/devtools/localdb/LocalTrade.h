// A local player's offers on the market, and the goods that the villagers' shop offers to this player today.
#pragma once

#include <cstdint>

struct VtDBMarket;
struct VtDBMarketItem;
struct VtDBShopNpc;
struct VtDBShopNpcItem;
struct VtDBUser;

namespace LocalDB {

// Puts an offer on the market. The caller must check the number of offers, and take the goods from the player.
VtDBMarketItem& AddMarketItem(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t unitPrice,
                              int32_t skinColorIdA = 0, int32_t skinColorIdB = 0);
bool RemoveMarketItem(VtDBMarket& market, int64_t offerKey);
// Opens more places for offers. Returns false if all places were already open.
bool MarketOpenSlot(VtDBMarket& market);

// Replaces all goods in the shop once a day. At other times, puts goods up for sale if their waiting time is over.
void CheckShopNpcGoodsList(VtDBUser& user);
// Immediately replaces all goods in the shop. Some goods are fixed for each weekday, and others are picked at random.
// If isForceUpdate is true, this doesn't count as the daily replacement.
void SetShopNpcGoodsList(VtDBUser& user, bool isForceUpdate = false);
// Refills a place in the shop after a purchase: with the same goods if the shop always sells them on this weekday,
// otherwise with random ones. The player must wait before the new goods are for sale. Returns null if the shop has no
// more goods for this player.
VtDBShopNpcItem* ChangeShopGoodsbyBuying(VtDBUser& user, int32_t shopGoodsId);
// Immediately ends the wait for goods. False if the player isn't waiting for them.
bool SetGoodsPassStockTime(VtDBShopNpc& shop, int32_t shopGoodsId);

}  // namespace LocalDB
