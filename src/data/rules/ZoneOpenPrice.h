// What it costs to open a zone. Players who pay the zone's own price, in gold or hearts, need all of its materials,
// too. Those who pay in gems (cash) need none: that price covers the missing materials as well.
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

// currentItemCounts has the player's count of each of the zone's materials. False when that list has the wrong length
// or a material is unknown: the cash price is then too low, and must not be offered.
bool CalculateZoneOpenPayInfo(const DBC_ZoneList& dbcZoneList, std::span<const int32_t> currentItemCounts,
                              VtNetZoneOpenPayInfo& payInfo);

}  // namespace VtNetFunction
