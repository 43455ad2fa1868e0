// Reads the server's promotions for the login bonuses. The server sends days as texts. SortByDay leaves out entries
// whose text isn't a number.
#pragma once

#include <optional>

#include "core/text/ReadNumber.h"
#include "generated/net/reward.h"

// Finds the last claim for a kind of promotion; null if there is none.
const UserPromotionHistory* FindClaim(const List<UserPromotionHistory>& claims,
                                      PromotionMaster::PromotionType promotionType);
// Returns the day whose reward the player has claimed. The first day is 0.
std::optional<int32_t> ReadLoopDay(const UserPromotionHistory& claim);
// The reward's title in the player's language.
Text GetTitle(const PromotionReward& reward);

template <class Entry>
struct DayOf {
    int32_t day;
    const Entry* entry;
};
// The rewards or claims in the order of their days.
template <class Entry>
std::vector<DayOf<Entry>> SortByDay(const List<Entry>& entries) {
    std::vector<DayOf<Entry>> sorted;
    for (const Entry& entry : entries)
        if (const auto day = ReadNumber<int32_t>(entry.rewardCondition)) sorted.push_back({*day, &entry});
    std::ranges::stable_sort(sorted, {}, &DayOf<Entry>::day);
    return sorted;
}
