// The main shop's sets, as the tables have them. The stand-in server and the local server offer and sell the same.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "generated/net/shop.h"

struct DBC_ShopSetInfo;

namespace ShopSets {

struct Offers {
    List<UserShopSetInfo> sets;
    List<UserShopSetItem> pieces;
};
// What is on sale now.
Offers GetOffers(Date now);
// The set's row; null unless the set is on sale.
Row<DBC_ShopSetInfo> FindOnSale(int32_t setId, Date now);
// What the set's price pays for: counts by item.
Dict<int32_t, int32_t> GetItems(const DBC_ShopSetInfo& set);
// Pieces can also be bought alone. Whether the set, or without an id any set, is on sale and holds exactly this many of
// the item.
bool HasPieceOnSale(int32_t itemId, int32_t count, Date now, int32_t setId = 0);

}  // namespace ShopSets
