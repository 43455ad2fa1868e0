/*
 * Derives the price range from an item's sell price, and the fees from a sale's total. Prices are
 * scaled in floating point, while totals and fees stay in 64-bit integers, so large sums remain
 * exact.
 */
#include "data/rules/MarketPrices.h"

#include <algorithm>
#include <cmath>

#include "core/settings/VtServerConstants.h"
#include "generated/data/DBC_ItemData.h"

namespace {

// Multiplies a price in single precision, as the server does, and rounds it up.
int32_t Scale(float rate, int32_t price, int32_t least) {
    const double scaled = std::ceil(rate * float(price));
    return scaled > least ? int32_t(std::min<double>(scaled, INT32_MAX - 1)) : least;
}

// Counts the rate in millionths: 1,001 at a rate of 0.05 is 50.05, which becomes 51. Splitting the
// total keeps the products from overflowing.
int64_t GetShare(int64_t total, float rate) {
    constexpr int64_t whole = 1'000'000;
    const int64_t parts = std::llround(std::clamp<double>(rate, 0, 1) * whole);
    return total / whole * parts + (total % whole * parts + whole - 1) / whole;
}

}  // namespace

MarketPrices::Range MarketPrices::GetRange(const DBC_ItemData& item) {
    const VtServerConstants& constants = VtServerConstants::Get();
    const int32_t minimum = Scale(constants.MARKET_MIN_SELL_PRICE_RATE(), item.SellPriceValue, 1);
    // The maximum is scaled from the minimum, not from the sell price, and can't fall below it.
    return {minimum, Scale(constants.MARKET_MAX_SELL_PRICE_RATE(), minimum, minimum)};
}

std::optional<int64_t> MarketPrices::GetTotal(int32_t count, int64_t unitPrice) {
    int64_t total;
    if (count < 0 || unitPrice < 0 || __builtin_mul_overflow(unitPrice, count, &total)) return std::nullopt;
    return total;
}

int64_t MarketPrices::GetCancelFee(int64_t total) {
    return GetShare(total, VtServerConstants::Get().MARKET_CANCEL_RATE());
}

int64_t MarketPrices::GetCommission(int64_t total) {
    return GetShare(total, VtServerConstants::Get().MARKET_COMMISION_RATE());
}
