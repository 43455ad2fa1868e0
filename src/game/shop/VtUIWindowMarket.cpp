/*
 * Leaves both entry points, the push about a sale and the search for an item, to NotBuilt, without
 * using their arguments.
 */
#include "game/shop/VtUIWindowMarket.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowMarket, VtUIWindow)

void VtUIWindowMarket::UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                                          const Text& buyerProfileUrl) {
    NotBuilt();
}

void VtUIWindowMarket::ShowMarketWindowByGetItem(Row<DBC_ItemData> item) { NotBuilt(); }
