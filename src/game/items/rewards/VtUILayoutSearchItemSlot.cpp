/*
 * Shows a found item with its icon, object and name, and decides on a tap which window to open.
 * Spawning and tapping both read the same ItemData, whose searchUIType selects the window.
 */
#include "game/items/rewards/VtUILayoutSearchItemSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/quest/board/VtUIWindowRequestReady.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eItemState.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutSearchItemSlot, VtUILayoutDrawItem, FIELD(m_ObjectHandler), FIELD(m_ItemSlot), FIELD(m_NameLabel))

eVtLayoutSpawnResult VtUILayoutSearchItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemData* data = GetDrawData<ItemData>();
    const Row<DBC_ItemData> item = data ? DBC_ItemData::GetData(data->ItemId, true) : nullptr;
    // For an id without a table row the cell's icon and name are left untouched.
    if (!item) return eVtLayoutSpawnResult::None;
    if (m_ItemSlot) {
        // Data built with a SearchUIType has no rectangle and no name, so it falls back to the
        // list's area here and to the table's name below.
        UIRect* parentRect = data->mRect ? data->mRect.Get() : GetListRect(*this);
        m_ItemSlot->SetItemSlot(data->ItemId, 1, parentRect);
        m_ItemSlot->ShowObject(m_ObjectHandler.Get(), item, parentRect);
    }
    VtUtil::SetLabelText(m_NameLabel.Get(), data->ItemName.empty() ? item->GetName() : Text(data->ItemName));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutSearchItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // ShowObject was given this handler on spawning, so its object is released with the cell.
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutSearchItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const ItemData* data = GetDrawData<ItemData>();
    if (!data) return;
    // The pointer stays null both for other search types and when the request window isn't
    // available. In either case the tap falls through to the item information window.
    VtUIWindowRequestReady* request =
        data->searchUIType == SearchUIType::RequestSelect ? VtUIMode::WindowRequestReady().Get() : nullptr;
    if (request)
        request->ShowRequestReadyWindow(DBC_ItemData::GetData(data->ItemId, true));
    else if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = data->ItemId, .Item_State = eItemState::IsGetItem});
}
