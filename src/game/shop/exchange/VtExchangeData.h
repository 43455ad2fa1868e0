// An item of the player's that can be exchanged or given to the guild: the whole stock of a countable item, or one
// piece of clothing.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ExchangeItemData;
struct DBC_ItemData;

struct VtExchangeData {
    int32_t m_itemId = 0;
    int32_t m_count = 0;
    int64_t m_UniqueKey = 0;             // of a piece of clothing
    int32_t m_colorA = 0, m_colorB = 0;  // the dyes of a piece of clothing
    bool isSelect = false;               // ticked

    Row<DBC_ItemData> ItemData() const;  // null for an unknown item

    // The player's items for which `find` returns a row (see ExchangeTerms): first the countable ones, in the order of
    // the bag, then the clothes that no avatar wears.
    using FindRow = Row<DBC_ExchangeItemData> (*)(int32_t itemId);
    static std::vector<std::shared_ptr<VtExchangeData>> ListOwned(FindRow find);
};
using VtDonationData = VtExchangeData;
