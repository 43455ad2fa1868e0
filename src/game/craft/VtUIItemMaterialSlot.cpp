/*
 * Fills the fixed slot and the list cell of a material through the same two helpers, so both look
 * and react alike. FillSlot draws the item, and ShowInfo answers a tap. ShowInfo works from the
 * widget's context: the list cell sets it when it spawns, but ShowItem on the fixed slot draws
 * without touching it.
 */
#include "game/craft/VtUIItemMaterialSlot.h"

#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/CDItemMaterialSlot.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIItemMaterialSlot, VtUIListViewItem, FIELD(m_ObjectHandler), FIELD(m_BaseItemInfo))
HANDLERS(VtUIItemMaterialSlot, HANDLER(OnClick_ItemMaterialSlot), HANDLER(OnClick_ShowItemInfo))
DESCRIBE(VtUILayoutMaterialItemSlot, VtUILayoutDrawItem, FIELD(m_ObjectHandler), FIELD(m_BaseItemInfo))

namespace {

// True only for a non-null item that isn't drawn as an object. Without a slot nothing is drawn,
// not even the object, and the result is false.
bool FillSlot(VtUIBaseItemSlotInfo* slot, VtObjectHandler* display, Row<DBC_ItemData> item, UIRect* clippingRect) {
    if (!slot) return false;
    item ? slot->SetItemSlot(item, 1) : slot->EmptySlot();
    slot->ShowObject(display, item, clippingRect);
    return item && !VtUtil::IsShownAsObject(item);
}

void ShowInfo(const ContextHolder& widget, eItemState state) {
    // The cast gives null both for a missing context and for another type of row, and the tap then
    // does nothing.
    const auto* row = dynamic_cast<const CDItemMaterialSlot*>(widget.GetContext().get());
    if (!row || row->IsEmptyMaterialSlot()) return;
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = row->ItemID, .Item_State = state});
}

}  // namespace

void VtUIItemMaterialSlot::SetMaterialPosition(const List<Ref<VtUIItemMaterialSlot>>& widgets, size_t count,
                                               const List<Ref<Node>>& OddPosition,
                                               const List<Ref<Node>>& EvenPosition) {
    // A count of 3 takes OddPosition and a count of 4 takes EvenPosition, in both cases from index
    // 0 on.
    const List<Ref<Node>>& anchors = count % 2 ? OddPosition : EvenPosition;
    // Checked once for the whole loop, which indexes both lists up to count - 1.
    if (widgets.size() < count || anchors.size() < count) return;
    for (size_t i = 0; i < count; ++i)
        if (widgets[i] && anchors[i]) widgets[i]->GetNode().SetPosition(anchors[i]->GetPosition());
}

bool VtUIItemMaterialSlot::ShowItem(Row<DBC_ItemData> item) {
    return FillSlot(m_BaseItemInfo.Get(), m_ObjectHandler.Get(), item, nullptr);
}

void VtUIItemMaterialSlot::OnClick_ItemMaterialSlot() { ShowInfo(*this, eItemState::IsGetItem); }

void VtUIItemMaterialSlot::OnClick_ShowItemInfo() { ShowInfo(*this, eItemState::None); }

eVtLayoutSpawnResult VtUILayoutMaterialItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    const std::shared_ptr<CDItemMaterialSlot> row = data ? data->cdItemMaterialSlot : nullptr;
    if (row)
        row->SetIsShowItemIcon(
            FillSlot(m_BaseItemInfo.Get(), m_ObjectHandler.Get(), row->ItemData(), GetListRect(*this)));
    // Set even when null, so that a reused cell doesn't keep the row it showed before.
    SetContext(row);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutMaterialItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutMaterialItemSlot::OnClick() { ShowInfo(*this, eItemState::IsGetItem); }
