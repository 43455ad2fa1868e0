// The limits for an item: how many a player may own, and how many fit in one slot of the bag.
#pragma once

#include <algorithm>

#include "data/rules/KnownItems.h"
#include "engine/base/Containers.h"
#include "generated/data/DBC_ItemData.h"

namespace VtUtil {

// The most that a player of this level may own of one item. limitCounts[i] applies from level limitLevels[i] on.
// limitCounts[0] also applies below the first of these levels, and in place of a count of 0.
inline int32_t GetItemLimitCount(int32_t userLevel, const List<int32_t>& limitLevels,
                                 const List<int32_t>& limitCounts) {
    if (limitCounts.empty()) return 0;
    int32_t count = 0;
    for (size_t i = 0; i < std::min(limitLevels.size(), limitCounts.size()) && limitLevels[i] <= userLevel; ++i)
        count = limitCounts[i];
    return count ? count : limitCounts[0];
}

// How many of an item fit into one slot.
inline int32_t GetStackSize(const DBC_ItemData& item) {
    return item.MaxStack != 0 ? item.MaxStack : item.IsUnique ? 1 : VtNetConstants::DEFAULT_ITEM_MAXSTACK;
}

}  // namespace VtUtil
