// A higher reform grade raises an item's sell price and decoration points.
#pragma once

#include "data/store/DBC_Base.h"

// An item's sell price: the price in its row, and a tenth more for each grade. The server rounds the same way.
inline int32_t GradedSellPrice(int32_t rowPrice, int32_t itemId) {
    if (itemId <= ReformGradeStep) return rowPrice;
    const float raise = float(rowPrice) * float(itemId / ReformGradeStep * 0.1);
    return int32_t(std::clamp<int64_t>(rowPrice + int64_t(raise), INT32_MIN, INT32_MAX));
}

// An item's decoration points: the points in its row, and a tenth more for each grade. Negative points don't change.
inline int32_t GradedDecoPoint(int32_t rowPoints, int32_t itemId) {
    if (rowPoints < 1 || itemId <= ReformGradeStep) return rowPoints;
    return rowPoints + int32_t(float(rowPoints * (itemId / ReformGradeStep)) * 0.1f);
}
