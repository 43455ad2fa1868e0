/*
 * Turns a row of DBC_CharChangeData into the observable values of the price display. An unknown
 * currency leaves the icon as it was, and the discounted price comes from NicknamePrice.
 */
#include "game/options/CDNickNameChange.h"

#include "data/rules/Discount.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/data/DBC_PriceType.h"

DESCRIBE(CDNickNameChange, Context, OBSERVED(PriceIconName), OBSERVED(PriceIconAtlas), OBSERVED(PriceValue),
         OBSERVED(PrevPriceValue), OBSERVED(SaleValue), OBSERVED(IsSale))

void CDNickNameChange::SetPrice(const DBC_CharChangeData& row) {
    if (const Row<DBC_PriceType> currency = DBC_PriceType::GetData(row.BuyPriceType, false)) {
        SetPriceIconName(currency->SmallIcon);
        SetPriceIconAtlas(currency->AtlasType);
    }
    SetIsSale(row.IsSale);
    // Without a sale, PrevPriceValue and SaleValue keep their earlier values.
    if (!row.IsSale) return SetPriceValue(row.BuyPriceValue);
    SetPriceValue(NicknamePrice(row.BuyPriceValue, row.SaleValue));
    SetPrevPriceValue(row.BuyPriceValue);
    SetSaleValue(row.SaleValue);
}
