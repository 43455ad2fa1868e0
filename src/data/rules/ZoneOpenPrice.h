// What it costs to open a zone. Gold and hearts pay the zone's own price and need every material. Cash needs none: its
// price covers all of the zone's prices and the materials that are missing.
#pragma once

#include <cstdint>
#include <span>

struct DBC_ZoneList;

struct VtNetZoneOpenPayInfo {
    int32_t GoldValue = 0, CashValue = 0, HeartValue = 0;  // the zone's own prices
    int64_t ItemGoldValue = 0;                             // the shop prices of the missing materials
    int32_t ItemCashValue = 0, ItemHeartValue = 0;
    int32_t PassCashValue = 0;  // the price of everything in cash
};

namespace VtNetFunction {

// currentItemCounts has the player's count of each of the zone's materials. False when that list has the wrong length
// or a material is unknown: the cash price is then too low, and must not be offered.
bool CalculateZoneOpenPayInfo(const DBC_ZoneList& dbcZoneList, std::span<const int32_t> currentItemCounts,
                              VtNetZoneOpenPayInfo& payInfo);

}  // namespace VtNetFunction
