/*
 * Turns a sale into the record for a timeline post, with the whole price fitted into 32 bits, or 0
 * if the sale has no total.
 */
#include "game/shop/market/GameFeed_Market.h"

#include "game/player/Saturate.h"
#include "game/shop/market/MarketSale.h"

DESCRIBE(GameFeed_Market, void, FIELD(ItemID), FIELD(ItemPrictValue), FIELD(ItemCount), FIELD(SkinColorAId),
         FIELD(SkinColorBId))

GameFeed_Market GameFeed_Market::Of(const MarketSale& sale) {
    return {.ItemID = sale.ItemId,
            .ItemPrictValue = SaturateToInt32(sale.GetTotal().value_or(0)),
            .ItemCount = sale.ItemCount,
            .SkinColorAId = sale.SkinColorIdA,
            .SkinColorBId = sale.SkinColorIdB};
}
