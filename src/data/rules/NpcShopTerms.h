// The NPC shop's rules on which the game and the server must agree.
#pragma once

#include <cmath>

#include "engine/base/Date.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_OpenType.h"

namespace NpcShopTerms {

constexpr int32_t ZoneId = 11;  // the home's zone where the shop stands

// Finds the condition for visiting the shop. Null if the table OpenData has none.
inline Row<DBC_OpenData> FindCondition() {
    for (const Row<DBC_OpenData> row : DBC_OpenData::GetAll())
        if (row->OpenType == Ref_OpenType::ZONEOPEN && row->ZoneId == ZoneId) return row;
    return nullptr;
}

// The time at which goods are back in stock after a purchase at `buyTime` (Unix milliseconds).
inline Date StockEndTime(const DBC_ShopGoods& goods, int64_t buyTime) {
    return Date::FromUnixMilliseconds(buyTime) + std::chrono::seconds(goods.StockTime);
}

// The price for restocking goods immediately. The less time remains, the lower the price, but it is at least 1.
inline int32_t PassPrice(const DBC_ShopGoods& goods, double remainSeconds) {
    if (goods.StockTime <= 0) return 1;
    const double share = std::ceil(remainSeconds * goods.PassPriceValue / goods.StockTime);
    return int32_t(std::max(1.0, std::min<double>(share, goods.PassPriceValue)));
}

// Whether the shop offers these goods every week on the given day (0 is Sunday). Other goods are drawn at random.
inline bool IsAppointed(const DBC_ShopGoods& goods, int dayOfWeek) {
    const int32_t* flag = goods.IsAppointedArray.At(dayOfWeek);
    return flag && *flag != 0;
}

}  // namespace NpcShopTerms
