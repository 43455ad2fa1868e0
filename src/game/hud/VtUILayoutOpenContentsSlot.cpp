/*
 * Draws one unlocked thing in a layout cell and shows its name in a tooltip when the cell is
 * tapped. The icon is filled when the layout spawns the cell and released when it despawns it.
 * Icon and name both come from the ID and type in the cell's ItemSlotData, so these two have to
 * belong together.
 */
#include "game/hud/VtUILayoutOpenContentsSlot.h"

#include "engine/asset/Fields.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/VtUILayout.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutOpenContentsSlot, VtUILayoutDrawItem, FIELD(OpenContentsIcon), FIELD(m_ToolTipStringTrans))
HANDLERS(VtUILayoutOpenContentsSlot, HANDLER(OnButton_ShowItemNamePopup))

eVtLayoutSpawnResult VtUILayoutOpenContentsSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>(); data && OpenContentsIcon) {
        // The icon receives the rectangle of the node above the layout, or null if there is no
        // layout, no parent or no rectangle.
        const Node* list = mLayoutSystem ? mLayoutSystem->GetNode().GetParent() : nullptr;
        OpenContentsIcon->SetItem(data->contentInfo.ID, data->contentInfo.Type, list ? list->Get<UIRect>() : nullptr);
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutOpenContentsSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (OpenContentsIcon) OpenContentsIcon->DespawnObject();
}

void VtUILayoutOpenContentsSlot::OnButton_ShowItemNamePopup() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data || !m_ToolTipStringTrans) return;
    if (VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString())
        tooltip->ShowTooltip(GetItemName(data->contentInfo.ID, data->contentInfo.Type), *m_ToolTipStringTrans,
                             Pivot::Center, true, false);
}

// An ID has a meaning only together with its type, because the same number can occur in several
// tables. Types other than FARM and ZONEOPEN are looked up as items.
Text VtUILayoutOpenContentsSlot::GetItemName(int32_t ID, Ref_OpenContentType Type) {
    const auto nameOf = [](const auto& row) { return row ? row->GetName() : Text(""); };
    if (Type == Ref_OpenContentType::FARM) return nameOf(DBC_FarmData::GetData(ID, true));
    if (Type == Ref_OpenContentType::ZONEOPEN) return nameOf(DBC_ZoneList::GetData(ID, true));
    return nameOf(DBC_ItemData::GetData(ID, true));
}
