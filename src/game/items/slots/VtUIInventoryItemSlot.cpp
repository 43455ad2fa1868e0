/*
 * Passes an inventory record, or an item with its count, on to m_ItemSlotInfo, and skips the
 * display if the layout has none.
 */
#include "game/items/slots/VtUIInventoryItemSlot.h"

#include "engine/asset/Fields.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(VtUIInventoryItemSlot, VtUIListViewItem, FIELD(m_ItemSlotInfo))

void VtUIInventoryItemSlot::SetItemSlot(const CDInventoryItem& record) {
    // Only this overload updates IsEmpty; the other one and EmptySlot leave it unchanged.
    IsEmpty = record.IsEmpty;
    if (IsEmpty) return EmptySlot();
    SetItemSlot(record.ItemData(), record.Item_Count());
}

void VtUIInventoryItemSlot::SetItemSlot(Row<DBC_ItemData> item, int32_t count) {
    if (m_ItemSlotInfo) m_ItemSlotInfo->SetItemSlot(item, count);
}

void VtUIInventoryItemSlot::EmptySlot() {
    if (m_ItemSlotInfo) m_ItemSlotInfo->EmptySlot();
}
