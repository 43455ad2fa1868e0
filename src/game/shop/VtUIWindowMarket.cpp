#include "game/shop/VtUIWindowMarket.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowMarket, VtUIWindow)

void VtUIWindowMarket::UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                                          const Text& buyerProfileUrl) {
    NotBuilt();
}
