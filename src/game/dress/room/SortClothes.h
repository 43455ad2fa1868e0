#pragma once

#include "game/dress/room/VtDressroomFlagFilterInfo.h"
#include "game/items/VtUtilItem.h"

// What SortClothes has to know about a piece of clothing.
struct ClothesRank {
    Row<DBC_ItemData> item;  // may be null
    int32_t buff = 0;        // the value of the buff chosen in the filter
    int64_t key = 0;         // higher for newer items
};

// Sorts clothes by whether the player can wear them, then in the filter's order, then from new to old. Does nothing if
// the filter has no order. rankOf returns the ClothesRank of an entry.
template <class Entries, class RankOf>
void SortClothes(Entries& entries, const VtDressroomFlagFilterInfo& filter, RankOf rankOf) {
    using Flag = eDressroomFilterFlag;
    const int64_t direction = filter.IsHaveFilter(Flag::MoreDetailBuff_BuffUp)     ? 1
                              : filter.IsHaveFilter(Flag::MoreDetailBuff_BuffDown) ? -1
                                                                                   : 0;
    if (filter.IsHaveFilter(Flag::MoreDetailBuff_Default)) return;
    if (direction == 0 && !filter.IsHaveFilter(Flag::MoreDetailBuff_Date)) return;

    using Rank = std::tuple<bool, int64_t, int64_t>;
    std::vector<std::pair<Rank, typename Entries::value_type>> ranked;
    for (const auto& entry : entries) {
        const ClothesRank rank = rankOf(entry);
        ranked.emplace_back(Rank(VtUtil::IsCanWearItem(rank.item), direction * rank.buff, rank.key), entry);
    }
    std::ranges::stable_sort(ranked, std::greater(), [](const auto& entry) { return entry.first; });
    std::ranges::transform(ranked, entries.begin(), [](const auto& entry) { return entry.second; });
}
