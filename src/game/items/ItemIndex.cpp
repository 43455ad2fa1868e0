#include "game/items/ItemIndex.h"

#include "generated/data/DBC_ItemData.h"

std::optional<int32_t> FindItemGroupId(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    return item ? std::optional(item->ItemGroupId) : std::nullopt;
}
