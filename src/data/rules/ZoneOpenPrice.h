// Calculates the prices for opening a zone. If players pay in gold or hearts, they also need all materials of the zone.
// The price in gems (cash) includes the missing materials.
#pragma once

#include <cstdint>
#include <span>

struct DBC_ZoneList;

struct VtNetZoneOpenPayInfo {
    int32_t GoldValue = 0, CashValue = 0, HeartValue = 0;  // the zone's own prices
    int64_t ItemGoldValue = 0;                             // the shop prices of the missing materials
    int32_t ItemCashValue = 0, ItemHeartValue = 0;
    int32_t PassCashValue = 0;  // the price in cash (gems), which covers the missing materials, too
};

namespace VtNetFunction {

// `currentItemCounts` says how many of each material the player has. Returns false if the materials can't be priced.
// PassCashValue is then too low, and must not be offered.
bool CalculateZoneOpenPayInfo(const DBC_ZoneList& dbcZoneList, std::span<const int32_t> currentItemCounts,
                              VtNetZoneOpenPayInfo& payInfo);

}  // namespace VtNetFunction
