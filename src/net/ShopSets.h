// The sets of goods in the main shop, read from the tables. The stand-in server and the developer mode's local server
// both sell them.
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
// The set's row, or null if the set isn't on sale.
Row<DBC_ShopSetInfo> FindOnSale(int32_t setId, Date now);
// How many of each item the set contains.
Dict<int32_t, int32_t> GetItems(const DBC_ShopSetInfo& set);
// Whether a set on sale has a piece with this item and count. If setId is 0, searches all sets.
bool HasPieceOnSale(int32_t itemId, int32_t count, Date now, int32_t setId = 0);

}  // namespace ShopSets
