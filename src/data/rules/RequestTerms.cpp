/*
 * Works out prices, fees, waiting times and rewards for requests. The price range and the fee
 * share one rate and must stay in step: the highest price is the fee formula solved for the unit
 * price. Results are rounded, and some are also limited to what int32_t can hold.
 */
#include "data/rules/RequestTerms.h"

#include <algorithm>
#include <cmath>

#include "core/settings/VtServerConstants.h"
#include "generated/data/DBC_ItemData.h"

namespace {

// The fee is divided by this rate, so a higher rate means a lower fee, and 0 must not get through.
constexpr double defaultFeeRate = 2;  // if the server sends none

double GetFeeRate() {
    const double rate = VtServerConstants::Get().REQUEST_COMMISION_RATE();
    return rate > 0 ? rate : defaultFeeRate;
}

int32_t ToInt32(double value) { return int32_t(std::clamp<double>(value, INT32_MIN, INT32_MAX)); }

}  // namespace

RequestTerms::Range RequestTerms::GetPriceRange(const DBC_ItemData& item, int64_t count, int64_t gold) {
    // With a rate of 2, 1,000 gold, 10 pieces and a sell price of 10, `covered` is (2,000 + 100) /
    // 30 = 70. The pieces then cost 700 and the fee is 600 / 2 = 300, which uses up the gold.
    const double rate = GetFeeRate(), pieces = double(std::max<int64_t>(count, 1)), sellPrice = item.SellPriceValue;
    const double lowest = std::ceil(double(VtServerConstants::Get().REQUEST_MIN_PRICE_RATE()) * sellPrice);
    // The highest unit price at which the player's gold covers all the pieces and the fee.
    const double covered = std::floor((rate * double(gold) + pieces * sellPrice) / ((rate + 1) * pieces));
    const int32_t minimum = std::max(ToInt32(lowest), 1);
    return {minimum, std::max(ToInt32(covered), minimum)};
}

int64_t RequestTerms::GetFee(const DBC_ItemData& item, int64_t count, int64_t unitPrice) {
    return int64_t(std::ceil(double(count * (unitPrice - item.SellPriceValue)) / GetFeeRate()));
}

// Rounds to whole seconds. lrint rounds halves to the even neighbour.
int32_t RequestTerms::GetWaitSeconds(float rate) {
    return int32_t(std::lrint(rate * float(VtServerConstants::Get().REQUEST_WAIT_TIME_SECOND())));
}

int32_t RequestTerms::GetAskedCount(int32_t count, float rate) {
    // At a rate of exactly 1 the count stays as it is, even if it is 0; otherwise at least 1 is
    // asked for.
    return rate == 1 ? count : std::max(ToInt32(std::floor(float(count) * rate)), 1);
}

int32_t RequestTerms::GetReward(int32_t value, const Bonus& bonus) {
    if (value < 1) return 0;
    // The event's raise and the buffs' percentage are added, not multiplied: a rate of 1.5 and 10
    // percent make 160. A value of 200 with a flat bonus of 5 then gives 205 * 160 / 100 = 328.
    const int64_t percent = 100 + std::lrint(bonus.rate * 100 - 100) + bonus.percent;
    return ToInt32(double((value + bonus.flat) * percent / 100));
}

int32_t RequestTerms::GetAffection(int32_t value, float rate) {
    return value < 1 ? 0 : int32_t(std::lrint(rate * float(value)));
}
