// Sets a currency's icons in data contexts that have a large, a medium and a small icon.
#pragma once

#include "generated/data/DBC_PriceType.h"

// Sets all three icons. An unknown currency changes nothing.
template <class Context>
void SetPriceIcons(Context& context, Ref_PriceType priceType) {
    const Row<DBC_PriceType> currency = DBC_PriceType::GetData(priceType, true);
    if (!currency) return;
    context.SetLargeIconName(currency->LargeIcon);
    context.SetMediumIconName(currency->MediumIcon);
    context.SetSmallIconName(currency->SmallIcon);
}
