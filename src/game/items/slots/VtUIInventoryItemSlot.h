// Shows an inventory record in a slot of a VtUIListView.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUIListView.h"

class CDInventoryItem;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;

class VtUIInventoryItemSlot : public VtUIListViewItem {
    CLASS_TYPE(VtUIInventoryItemSlot)

public:
    void SetItemSlot(const CDInventoryItem& record);
    void SetItemSlot(Row<DBC_ItemData> item, int32_t count);
    void EmptySlot();

    bool IsEmpty = false;
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;
};
