// An item of the player that can be exchanged or given to the guild. All units of a stackable item share one
// VtExchangeData. Each piece of clothing has its own.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ExchangeItemData;
struct DBC_ItemData;

struct VtExchangeData {
    int32_t m_itemId = 0;
    int32_t m_count = 0;
    int64_t m_UniqueKey = 0;             // identifies a piece of clothing; 0 for other items
    int32_t m_colorA = 0, m_colorB = 0;  // the dyes of a piece of clothing
    bool isSelect = false;               // ticked

    Row<DBC_ItemData> ItemData() const;  // null for an unknown item

    // Lists the player's items for which `find` returns a row. Clothes that an avatar wears are left out. `find` is one
    // of the functions in ExchangeTerms.
    using FindRow = Row<DBC_ExchangeItemData> (*)(int32_t itemId);
    static std::vector<std::shared_ptr<VtExchangeData>> ListOwned(FindRow find);
};
using VtDonationData = VtExchangeData;
