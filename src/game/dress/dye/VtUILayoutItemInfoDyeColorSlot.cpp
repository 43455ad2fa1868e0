/*
 * Draws one colour of a dye as a sprite with its name, both read from the row in the cell's draw
 * data, and reads that row again on a tap to open the colour's popup.
 */
#include "game/dress/dye/VtUILayoutItemInfoDyeColorSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/dress/dye/VtUIWindowPopupColorInfo.h"
#include "generated/data/DBC_ColorListData.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutItemInfoDyeColorSlot, VtUILayoutDrawItem, FIELD(m_ColorSprite), FIELD(m_ColorNameLabel))

eVtLayoutSpawnResult VtUILayoutItemInfoDyeColorSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    // Missing draw data and a null row are treated alike: both widgets are hidden and their
    // content isn't touched.
    const Row<DBC_ColorListData> color = data ? data->ColorListData : nullptr;
    VtUtil::SetActive(m_ColorSprite.Get(), color);
    VtUtil::SetActive(m_ColorNameLabel.Get(), color);
    if (color) {
        VtUtil::SetWidgetColor(m_ColorSprite.Get(),
                               Color(color->ColorR, color->ColorG, color->ColorB, color->ColorA) / 255.0f);
        VtUtil::SetLabelText(m_ColorNameLabel.Get(), color->GetName());
        EventExecuteUpdateInfo();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutItemInfoDyeColorSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutItemInfoDyeColorSlot::OnDrawItemClick() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    // A cell without a colour can still reach this point through OnClick, so the row is checked
    // again before its id is read.
    if (!data || !data->ColorListData) return;
    if (VtUIWindowPopupColorInfo* popup = VtUIMode::WindowColorInfo())
        popup->SetPopupColorInfo(GetNode().GetPosition(), data->ColorListData->ColorId, 0);
}
