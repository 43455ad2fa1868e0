/*
 * Fills the observable fields that the set windows are bound to. SetSeasonOffInfo must run before
 * InitSeasonOffBuyInfo, which reads the stored rate to decide whether the sale line shows.
 */
#include "game/shop/sets/SetContexts.h"

#include "game/shop/sets/VtRequestSets.h"

DESCRIBE(CDShopSetBuy, Context, OBSERVED(ShopSetName), OBSERVED(ShopSetDesc))
DESCRIBE(CDShopSeasonOffInfo, Context, OBSERVED(SeasonOffName), OBSERVED(SeasonOffDesc), OBSERVED(SaleRateValue),
         OBSERVED(IsShowSaleWidget), OBSERVED(OrignPrice), OBSERVED(CurrentPrice), OBSERVED(SelectItemCount),
         OBSERVED(IsShowSaleLine))

void CDShopSetBuy::SetBuyInfo(const UserShopSetInfo& set) {
    SetShopSetName(VtRequest::GetName(set));
    SetShopSetDesc(VtRequest::GetDesc(set));
}

void CDShopSeasonOffInfo::SetSeasonOffInfo(const Text& name, const Text& desc, int32_t saleRate) {
    SetSeasonOffName(name);
    SetSeasonOffDesc(desc);
    SetSaleRateValue(saleRate);
    SetIsShowSaleWidget(saleRate > 0);
}

void CDShopSeasonOffInfo::InitSeasonOffBuyInfo(int32_t count, int32_t orignPrice, int32_t currentPrice) {
    SetSelectItemCount(count);
    SetOrignPrice(orignPrice);
    SetCurrentPrice(currentPrice);
    SetIsShowSaleLine(SaleRateValue() > 0 && count > 0);
}

void CDShopSeasonOffInfo::UpdateSeasonOffBuyInfo(bool isAdd, int32_t orignPrice, int32_t currentPrice) {
    const int32_t sign = isAdd ? 1 : -1;
    // The new totals go through InitSeasonOffBuyInfo so that the sale line is decided again. With
    // 2 pieces at 300 and 240, unticking one of 100 and 80 leaves 1 piece at 200 and 160;
    // unticking the last hides the line.
    InitSeasonOffBuyInfo(SelectItemCount() + sign, OrignPrice() + sign * orignPrice,
                         CurrentPrice() + sign * currentPrice);
}
