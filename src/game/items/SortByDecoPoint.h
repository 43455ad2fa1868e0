#pragma once

#include "game/items/VtUIWindowInventoryFilterPopup.h"
#include "generated/data/DBC_ItemData.h"

// Sorts entries by their decoration points, if the filter chooses a direction. Entries without an item go last. itemOf
// gives the row of an entry's item, or null.
template <class Entries, class ItemOf>
void SortByDecoPoint(Entries& entries, const VtFlagFilterInfo<eInventoryFilterFlag>& filter, ItemOf itemOf) {
    const bool isAscending = filter.IsHaveFilter(eInventoryFilterFlag::DecoSort_Asc);
    if (isAscending == filter.IsHaveFilter(eInventoryFilterFlag::DecoSort_Desc)) return;
    const int64_t direction = isAscending ? 1 : -1;
    std::ranges::stable_sort(entries, {}, [&](const auto& entry) -> std::tuple<bool, int64_t, int64_t> {
        const Row<DBC_ItemData> item = itemOf(entry);
        if (!item) return {true, 0, 0};
        return {false, item->DecoPoint * direction, item->SortIndex * direction};
    });
}
