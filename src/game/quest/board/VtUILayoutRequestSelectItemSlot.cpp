/*
 * Fills a list cell with an item's picture and the number owned when the cell is spawned, and
 * takes the picture's object away again when it's despawned. The item travels in the cell's draw
 * data, which both the spawn and the click read afresh, so the cell keeps no item of its own.
 */
#include "game/quest/board/VtUILayoutRequestSelectItemSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDUser.h"
#include "game/quest/board/VtUIWindowRequestReady.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutRequestSelectItemSlot, VtUILayoutDrawItem, FIELD(m_ObjectHandler), FIELD(m_ItemSlot),
         FIELD(m_RequestItemCountLabel))

eVtLayoutSpawnResult VtUILayoutRequestSelectItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const RequestSelectSlotData* data = GetDrawData<RequestSelectSlotData>();
    const CDUser* me = CDUser::Mine();
    // Both the item row and the player are used below, so the cell stays unfilled unless all three
    // exist.
    if (!data || !data->ItemData || !me) return eVtLayoutSpawnResult::None;
    if (m_ItemSlot) {
        m_ItemSlot->SetItemSlot(data->ItemData, 1);
        m_ItemSlot->ShowObject(m_ObjectHandler.Get(), data->ItemData, GetListRect(*this));
    }
    VtUtil::SetLabelText(m_RequestItemCountLabel.Get(), me->GetItemCountText(data->ItemData, 0));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutRequestSelectItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutRequestSelectItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const RequestSelectSlotData* data = GetDrawData<RequestSelectSlotData>();
    // The form is looked up only if there is draw data, which makes data->ItemData valid below.
    VtUIWindowRequestReady* form = data ? VtUIMode::WindowRequestReady().Get() : nullptr;
    if (form) form->ShowRequestReadyWindow(data->ItemData);
}
