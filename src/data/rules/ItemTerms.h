// What one unit of an item costs, and which conditions unlock it in the shop.
#pragma once

#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_FarmType.h"

struct ItemTerms {
    // For a tree or another object with a fixed product, the price and the conditions are in the table FarmData.
    static std::optional<ItemTerms> Of(const DBC_ItemData& item) {
        using enum Type_FarmType;
        const bool hasSlots = item.FarmType == RESERVETYPE || item.FarmType == RESERVEUSEITEMTYPE;
        if (item.FarmType == NOFARMTYPE || item.FarmType == ONETOMULTITYPE || item.FarmType == USEITEMTYPE ||
            (hasSlots && item.FarmId == 0))
            return OfRow(item);
        const Row<DBC_FarmData> farm = DBC_FarmData::GetData(item.FarmId, true);
        return farm ? std::optional(OfRow(*farm)) : std::nullopt;
    }
    template <class TableRow>
    static ItemTerms OfRow(const TableRow& row) {
        return {row.BuyPriceType, row.BuyPriceValue, row.OpenDataIdArray, row.OpenValueArray};
    }

    Ref_PriceType BuyPriceType;
    int32_t BuyPriceValue;
    const List<int32_t>& OpenDataIdArray;
    const List<int32_t>& OpenValueArray;
};
