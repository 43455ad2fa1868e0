// The request board's calculations. The client shows their results, and the game server enforces them.
#pragma once

#include <cstdint>

struct DBC_ItemData;

namespace RequestTerms {

// The unit prices that a player can offer for an item on the request board. The maximum is the most that `gold` can
// pay, including the fee, but never less than the minimum.
struct Range {
    int32_t minimum, maximum;
};
Range GetPriceRange(const DBC_ItemData& item, int64_t count, int64_t gold);
// The fee that the player pays to the request board on top of the reward. It grows with the price.
int64_t GetFee(const DBC_ItemData& item, int64_t count, int64_t unitPrice);

// How many seconds a finished request's place on the board stays taken. `rate` is an event's factor.
int32_t GetWaitSeconds(float rate);
// How many items a villager asks for during an event.
int32_t GetAskedCount(int32_t count, float rate);

// What raises the reward for a villager's request or a quest: the player's buffs, and an event's factor.
struct Bonus {
    int64_t flat = 0, percent = 0;
    float rate = 1;
};
// A reward in gold or experience, raised by a bonus.
int32_t GetReward(int32_t value, const Bonus& bonus);
int32_t GetAffection(int32_t value, float rate);

}  // namespace RequestTerms
