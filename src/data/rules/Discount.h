// The rules for discounts, which the game and the server must both follow to the last coin.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>

// A price after a discount of `saleRate` percent, rounded up. Every step is rounded to single precision.
inline int32_t DiscountedPrice(int32_t price, int32_t saleRate) {
    if (saleRate == 0) return price;
    const float reduction = float(int64_t(price) * saleRate) * 0.01f;
    return int32_t(std::clamp(double(std::ceil(float(price) - reduction)), double(INT32_MIN), double(INT32_MAX)));
}

// Applies the discount to the sum for all units. Returns nullopt if `count` or `unitPrice` is negative, or if the sum
// is too large.
inline std::optional<int32_t> DiscountedTotal(int64_t count, int64_t unitPrice, int32_t saleRate) {
    int64_t sum = 0;
    if (count < 0 || unitPrice < 0 || __builtin_mul_overflow(count, unitPrice, &sum) || sum > INT32_MAX) return {};
    return DiscountedPrice(int32_t(sum), saleRate);
}

// The discounted price of one piece of a set in the season's or the guild's shop. The discount is rounded down.
inline int32_t PiecePrice(int32_t price, int32_t saleRate) { return int32_t(price - int64_t(saleRate) * price / 100); }

// What a change of the nickname costs after a discount, rounded down.
inline int32_t NicknamePrice(int32_t price, int32_t saleRate) {
    return std::max(0, int32_t(float((100 - int64_t(saleRate)) * price) / 100));
}

// What a discount takes off the price of a new body or face, rounded down.
inline int32_t BodyDiscount(int32_t price, int32_t saleRate) { return int32_t(float(saleRate) / 100 * float(price)); }
