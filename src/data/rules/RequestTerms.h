// The request board's calculations. The client shows their results, and the game server enforces them.
#pragma once

#include <cstdint>

struct DBC_ItemData;

namespace RequestTerms {

// The lowest and highest unit price that a player can offer for `count` items on the request board. The highest price
// is as much as the player can afford, but never less than the lowest price.
struct Range {
    int32_t minimum, maximum;
};
Range GetPriceRange(const DBC_ItemData& item, int64_t count, int64_t gold);
// The fee that the player pays to the request board on top of the reward. It grows with the price.
int64_t GetFee(const DBC_ItemData& item, int64_t count, int64_t unitPrice);

// The seconds until a new request replaces a finished one on the board. Events change the time by the factor `rate`.
int32_t GetWaitSeconds(float rate);
// How many items a villager asks for during an event.
int32_t GetAskedCount(int32_t count, float rate);

// Raises the reward for a request or a quest. `flat` and `percent` come from the player's buffs, `rate` from an event.
struct Bonus {
    int64_t flat = 0, percent = 0;
    float rate = 1;
};
// A reward in gold or experience, raised by a bonus.
int32_t GetReward(int32_t value, const Bonus& bonus);
int32_t GetAffection(int32_t value, float rate);

}  // namespace RequestTerms
