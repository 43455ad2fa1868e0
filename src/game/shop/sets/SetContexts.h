// The data contexts of the windows that sell sets.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct UserShopSetInfo;

// The texts of a set that is sold as a whole.
class CDShopSetBuy final : public Context, public SharedContext<CDShopSetBuy> {
    CLASS_TYPE(CDShopSetBuy)

public:
    void SetBuyInfo(const UserShopSetInfo& set);

    OBSERVABLE(Text, ShopSetName, "")
    OBSERVABLE(Text, ShopSetDesc, "")
};

// An item set of a past season or of the guild, with the number and the total price of the pieces that the player has
// ticked.
class CDShopSeasonOffInfo final : public Context, public SharedContext<CDShopSeasonOffInfo> {
    CLASS_TYPE(CDShopSeasonOffInfo)

public:
    void SetSeasonOffInfo(const Text& name, const Text& desc, int32_t saleRate);
    void InitSeasonOffBuyInfo(int32_t count, int32_t orignPrice, int32_t currentPrice);
    // Adds a piece to the totals, or subtracts it.
    void UpdateSeasonOffBuyInfo(bool isAdd, int32_t orignPrice, int32_t currentPrice);

    OBSERVABLE(Text, SeasonOffName, "")
    OBSERVABLE(Text, SeasonOffDesc, "")
    OBSERVABLE(int32_t, SaleRateValue, 0)  // percent
    OBSERVABLE(bool, IsShowSaleWidget, false)
    OBSERVABLE(int32_t, OrignPrice, 0)  // before the discount
    OBSERVABLE(int32_t, CurrentPrice, 0)
    OBSERVABLE(int32_t, SelectItemCount, 0)
    OBSERVABLE(bool, IsShowSaleLine, false)
};
