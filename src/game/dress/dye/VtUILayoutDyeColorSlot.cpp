/*
 * Draws one colour of a dye as a cell and passes a tap on to the windows that show the character.
 * When the cell spawns, its draw data gives the colour, and SetSlotInfo chooses between a single
 * sprite and a two-colour widget. The cell stores no selected state: IsSelected compares its
 * colour id with the preview's. A tap hands the id to the preview, whose SetDyeSkinColorId calls
 * CheckSelected on its cells, and so the mark moves.
 */
#include "game/dress/dye/VtUILayoutDyeColorSlot.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/dye/VtUIWindowDyePreview.h"
#include "game/dress/dye/VtUIWindowTooltipDyeColor.h"
#include "generated/data/DBC_ColorListData.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutDyeColorSlot, VtUILayoutDrawItem, FIELD(m_ColorSprite), FIELD(m_TwoColorWidget),
         FIELD(m_ColorASprite), FIELD(m_ColorBSprite), FIELD(m_Selected))

eVtLayoutSpawnResult VtUILayoutDyeColorSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>()) SetSlotInfo(*data->ColorListData);
    CheckSelected();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutDyeColorSlot::SetSlotInfo(const DBC_ColorListData& color) {
    // A count of 0 or 1 is drawn as one plain colour. A palette of five still shows just its tones
    // 0 and 1 here.
    const bool isPalette = color.CustomColorsCnt > 1;
    VtUtil::SetActive(m_ColorSprite.Get(), !isPalette);
    VtUtil::SetActive(m_TwoColorWidget.Get(), isPalette);
    // The row's channels are divided by 255 to give the widget values from 0 to 1, so a channel of
    // 51 becomes 0.2.
    VtUtil::SetWidgetColor(m_ColorSprite.Get(), Color(color.ColorR, color.ColorG, color.ColorB, color.ColorA) / 255.0f);
    VtUtil::SetWidgetColor(m_ColorASprite.Get(), VtUtil::GetColorById(color.ColorId, 0));
    VtUtil::SetWidgetColor(m_ColorBSprite.Get(), VtUtil::GetColorById(color.ColorId, 1));
}

bool VtUILayoutDyeColorSlot::IsSelected() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    // While the preview is hidden, IsSelected returns false.
    const VtUIWindowDyePreview* preview = VtUIMode::WindowDyePreview().IfShown();
    return data && preview && preview->dyeSkinColorId() == data->ColorListData->ColorId;
}

void VtUILayoutDyeColorSlot::CheckSelected() { VtUtil::SetActive(m_Selected.Get(), IsSelected()); }

void VtUILayoutDyeColorSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    ColorShowTooltip();
}

void VtUILayoutDyeColorSlot::ColorShowTooltip() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data) return;
    const DBC_ColorListData& color = *data->ColorListData;
    if (VtUIWindowTooltipDyeColor* tooltip = VtUIMode::WindowTooltipDyeColor())
        tooltip->ShowTooltip(&color, GetNode(), true);
    if (VtUIWindowDyeMain* screen = VtUIMode::WindowDyeMain().IfShown()) screen->SetDyeSkinColorID(color.ColorId);
    if (VtUIWindowDyePreview* preview = VtUIMode::WindowDyePreview().IfShown())
        preview->SetDyeSkinColorId(color.ColorId);
}
