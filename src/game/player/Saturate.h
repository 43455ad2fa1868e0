// Arithmetic on balances and counts. A result stops at the end of its range instead of wrapping around.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

inline int32_t SaturateToInt32(int64_t value) { return int32_t(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX)); }

template <class T>
T SaturatingAdd(T a, T b) {
    T sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}
