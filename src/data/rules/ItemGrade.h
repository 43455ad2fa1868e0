// What the grade of a reformed item is worth.
#pragma once

#include "data/store/DBC_Base.h"

// The sell price of an item whose row has this price: a tenth more for each grade. The server rounds in the same steps.
inline int32_t GradedSellPrice(int32_t rowPrice, int32_t itemId) {
    if (itemId <= ReformGradeStep) return rowPrice;
    const float raise = float(rowPrice) * float(itemId / ReformGradeStep * 0.1);
    return int32_t(std::clamp<int64_t>(rowPrice + int64_t(raise), INT32_MIN, INT32_MAX));
}

// The decoration points of an item whose row has this many: a tenth more for each grade, unless they are negative.
inline int32_t GradedDecoPoint(int32_t rowPoints, int32_t itemId) {
    if (rowPoints < 1 || itemId <= ReformGradeStep) return rowPoints;
    return rowPoints + int32_t(float(rowPoints * (itemId / ReformGradeStep)) * 0.1f);
}
