// How many hearts the player gets for clearing an empty plate, and what it costs to clear all plates at once.
#pragma once

#include <cmath>

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_PriceType.h"

// The hearts for one empty plate: one for each guest who ate from it, and the dish's bonus.
inline int32_t GetPlateHearts(const DBC_ItemData& dish) {
    int32_t hearts = dish.EatableCnt;
    for (size_t i = 0; i < dish.EFBonusRewPriceTypeListArray.size(); ++i)
        if (dish.EFBonusRewPriceTypeListArray[i] == Ref_PriceType::HEART &&
            i < dish.EFBonusRewPriceValueListArray.size())
            hearts += dish.EFBonusRewPriceValueListArray[i];
    return hearts;
}

// The price of clearing all plates at once: `rate` percent of the hearts that the player gets for the plates. Clearing
// a single plate costs nothing.
inline int32_t GetPlateCommission(int32_t totalHearts, int32_t rate) {
    return int32_t(std::ceil(float(rate) / 100 * float(totalHearts)));
}
