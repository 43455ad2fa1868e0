#include "game/craft/VtUILayoutCraftingDetailSlot.h"

#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUtilItem.h"
#include "game/NotBuilt.h"
#include "ui/layout/VtUILayoutItem.h"

DESCRIBE(VtUILayoutCraftingDetailSlot, VtUILayoutDrawItem, FIELD(m_ResultIcon))

eVtLayoutSpawnResult VtUILayoutCraftingDetailSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>(); data && m_ResultIcon)
        m_ResultIcon->SetItem(VtUtil::GetCraftingGetItemData(data->Item->dbcCraftingData), 0, 0, GetListRect(*this));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutCraftingDetailSlot::OnClick() { NotBuilt(); }
