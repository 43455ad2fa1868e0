#include "game/options/CDNickNameChange.h"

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
    if (!row.IsSale) return SetPriceValue(row.BuyPriceValue);
    // Rounded down, unlike a shop's discount.
    SetPriceValue(std::max(0, int32_t(float(int64_t(100 - row.SaleValue) * row.BuyPriceValue) / 100)));
    SetPrevPriceValue(row.BuyPriceValue);
    SetSaleValue(row.SaleValue);
}
