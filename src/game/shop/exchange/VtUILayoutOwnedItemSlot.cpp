/*
 * Fills one list cell with an owned item: its slot, the displayed object, its colors and the dye
 * toggle. The item comes from the ItemSlotData attached to the cell, which GetExchangeData reads
 * for this class and its subclasses. OnSpawnedDrawItem needs that data to be in place;
 * OnDespawnedDrawItem takes the displayed object down again.
 */
#include "game/shop/exchange/VtUILayoutOwnedItemSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutOwnedItemSlot, VtUILayoutDrawItem, FIELD(m_item), FIELD(display), FIELD(m_CustomColor),
         FIELD(toggleDyeAble))

VtExchangeData* VtUILayoutOwnedItemSlot::GetExchangeData() const {
    // Null if the cell has no draw data or the data holds no item, so callers must check the
    // result.
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data ? data->exchangeData.get() : nullptr;
}

eVtLayoutSpawnResult VtUILayoutOwnedItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const VtExchangeData* data = GetExchangeData();
    if (!data || !m_item) return eVtLayoutSpawnResult::None;
    const Row<DBC_ItemData> item = data->ItemData();
    UIRect* clippingRect = GetListRect(*this);
    m_item->SetItemSlot(item, data->m_count,
                        {.SkinColorIdA = data->m_colorA, .SkinColorIdB = data->m_colorB, .parentRect = clippingRect});
    m_item->ShowObject(display.Get(), item, clippingRect);
    if (m_CustomColor) m_CustomColor->SetItemColors(item, data->m_colorA, data->m_colorB);

    using enum Type_ItemCharSkinType;
    // The row may be missing although the cell has data. The toggle is then hidden, as it is for
    // items that aren't unique. A hidden toggle keeps its old value.
    const bool isCloth = item && item->IsUnique && (item->SkinType == HAIR || item->SkinType == CLOTHES);
    VtUtil::SetActive(toggleDyeAble.Get(), isCloth);
    if (isCloth) VtUtil::SetToggle(toggleDyeAble.Get(), item->IsSkinColorA || item->IsSkinColorB);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutOwnedItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (display) display->DespawnObject();
}
