// What a timeline post about a market sale carries as JSON in its second value.
#pragma once

#include "engine/base/Type.h"

struct MarketSale;

struct GameFeed_Market {
    static GameFeed_Market Of(const MarketSale& sale);

    int32_t ItemID = 0;
    int32_t ItemPrictValue = 0;  // the price of the whole sale; stored posts spell the key so
    int32_t ItemCount = 0;
    int32_t SkinColorAId = 0, SkinColorBId = 0;
    RECORD_TYPE(GameFeed_Market)
};
