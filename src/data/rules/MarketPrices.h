// The market's price rules, which the client shows and the server enforces.
#pragma once

#include <cstdint>
#include <optional>

struct DBC_ItemData;

namespace MarketPrices {

// The unit prices at which an item may be offered. Never below 1.
struct Range {
    int32_t minimum, maximum;
};
Range GetRange(const DBC_ItemData& item);

// Returns the total price of a sale, or nullopt if the count or price is negative or the total is too large.
std::optional<int64_t> GetTotal(int32_t count, int64_t unitPrice);

// The market's fees, rounded up, for a sale with this total price.
int64_t GetCancelFee(int64_t total);
int64_t GetCommission(int64_t total);

}  // namespace MarketPrices
