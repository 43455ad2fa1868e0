/*
 * Draws one item of a pet's buff and shows its name in a tooltip on a tap. Both methods read the
 * row's SlotData, and do nothing with it if the row or the item slot is missing.
 */
#include "game/pet/slots/VtUILayoutPetBuffSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutPetBuffSlot, VtUILayoutDrawItem, FIELD(m_ItemSlotInfo), FIELD(NewBadge), FIELD(AddCountColor))
HANDLERS(VtUILayoutPetBuffSlot, HANDLER(OnButton_Info))

eVtLayoutSpawnResult VtUILayoutPetBuffSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* row = MySlotData(); row && m_ItemSlotInfo) {
        m_ItemSlotInfo->SetItemSlot(row->ItemId, row->ItemCnt);
        // The plain colour is set explicitly, because a slot that is drawn again for another row
        // would otherwise keep the colour of the earlier one.
        VtUtil::SetLabelColor(m_ItemSlotInfo->m_ItemCountLabel.Get(), row->ItemAddCnt > 0 ? AddCountColor : Color(1));
        VtUtil::SetActive(NewBadge.Get(), row->IsNewBadge);
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutPetBuffSlot::OnButton_Info() {
    const SlotData* row = MySlotData();
    const Row<DBC_ItemData> item = row && row->ItemId > 0 ? DBC_ItemData::GetData(row->ItemId, true) : nullptr;
    // The tooltip is fetched only if both the item and the slot exist, so a non-null tooltip
    // proves that the next line can use them.
    VtUIWindowTooltipString* tooltip = item && m_ItemSlotInfo ? VtUIMode::WindowTooltipString().Get() : nullptr;
    if (tooltip) tooltip->ShowTooltip(item->GetName(), m_ItemSlotInfo->GetNode(), Pivot::Center, true, false);
}
