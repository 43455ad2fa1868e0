/*
 * Shows the player's character in a dye's colours before the dye is used. ShowDyePreview stores
 * the dye and opens the window; OnShowAfter then copies the character, lists the colours, finds
 * the areas that the dye works on and paints them. A tapped colour and a toggled area both end in
 * UpdateCharEquipItem, which repaints the four areas from the selected colour and the flags in
 * CDDyePreview. The player's own items are only read. Unlike on the dye screen, several areas can
 * be selected at once.
 */
#include "game/dress/dye/VtUIWindowDyePreview.h"

#include "data/indexes/VtUtilColorList.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/dye/CDDye.h"
#include "game/dress/dye/VtUILayoutDyeColorSlot.h"
#include "game/dress/FieldAvatars.h"
#include "game/dress/TurnCharacter.h"
#include "game/edit/CDEditMode.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/CenterRow.h"

DESCRIBE(VtUIWindowDyePreview, VtUIWindow, FIELD(m_scrollView), FIELD(m_objMyCharHandler))
HANDLERS(VtUIWindowDyePreview, HANDLER(OnButton_selectHair), HANDLER(OnButton_selectHiarAcc),
         HANDLER(OnButton_selectCloth01), HANDLER(OnButton_selectCloth02), HANDLER(OnButton_turnLeftButton),
         HANDLER(OnButton_turnRightButton))

namespace {

using eEquip = VtDBChar_eEquip;

CDDyePreview& Shown() { return *CDDyePreview::Get(); }

Row<DBC_ItemData> WornItem(eEquip slot) {
    const std::shared_ptr<CDEquipItem> worn = CDUser::Mine()->Char->GetSkinEquipItem(slot);
    return worn ? worn->ItemData() : nullptr;
}

// An id without a row counts as 0 tones, the same as a plain colour.
int32_t CountTones(int32_t colorId) {
    const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(colorId, false);
    return color ? color->CustomColorsCnt : 0;
}

// Paints one area of the working copy of an item. If `colorId` is 0, the area takes the colour that it has on the
// player's own item. Returns the colour.
int32_t Paint(eEquip slot, bool isAreaA, int32_t colorId) {
    // The fallback colours are read from the player's own item, because the copy may still hold a
    // colour tried earlier.
    const std::shared_ptr<CDEquipItem> own = CDUser::Mine()->Char->GetSkinEquipItem(slot);
    const std::shared_ptr<CDEquipItem> copy = CDEditMode::Get()->EditCharactrEquip->GetSkinEquipItem(slot);
    if (!own || !copy || !own->ItemData()) return 0;
    if (colorId == 0) colorId = isAreaA ? own->SkinColorIdA() : own->SkinColorIdB();
    // An own id of 0 falls back to the colour in the item's data: if colorId and SkinColorIdA are
    // both 0 and SkinColorAId is 12, area A becomes 12.
    if (colorId == 0) colorId = isAreaA ? own->ItemData()->SkinColorAId : own->ItemData()->SkinColorBId;
    isAreaA ? copy->SetSkinColorIdA(colorId) : copy->SetSkinColorIdB(colorId);
    return colorId;
}

}  // namespace

void VtUIWindowDyePreview::ShowDyePreview(Row<DBC_ItemData> dbcDyeItem) {
    if (!dbcDyeItem || IsShowState()) return;
    // OnShowAfter reads this row, so it is set before ShowWindow. A call while the window is open
    // is ignored, and the present dye stays.
    m_dyeItemData = dbcDyeItem;
    ShowWindow();
}

void VtUIWindowDyePreview::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDDyePreview::Get());
    if (!CDUser::Mine() || !m_dyeItemData) return;
    ShowFieldAvatars(false);
    CDEditMode::Get()->EditCharactrEquip->Init(*CDUser::Mine()->Char);
    if (m_objMyCharHandler) m_objMyCharHandler->InitCustomObject(CDEditMode::Get()->EditCharactrEquip);
    Shown().SetDyeItemName(m_dyeItemData->GetName());
    Shown().SetDyeSkinItem(*m_dyeItemData);
    // UpdateCharEquipItem needs the colour that UpdateScrollView picks and the flags that
    // FindAreas sets, so it runs after both.
    UpdateScrollView();
    FindAreas();
    UpdateCharEquipItem();
    // Shows the selected colour's name, as if the player had tapped the colour.
    if (!m_scrollView) return;
    for (auto* cell : m_scrollView->FindDrawItems<VtUILayoutDyeColorSlot>(true, true))
        if (cell->IsSelected()) cell->ColorShowTooltip();
}

void VtUIWindowDyePreview::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ShowFieldAvatars(true);
    CDEditMode::Get()->EditCharactrEquip->Clear();
}

void VtUIWindowDyePreview::UpdateScrollView() {
    std::vector<std::shared_ptr<VtUILayoutDyeColorSlot::ItemSlotData>> cells;
    // Ids without a row are left out, so each cell gets a row, which VtUILayoutDyeColorSlot relies
    // on.
    for (const int32_t colorId : m_dyeItemData->DyeColorIdListArray)
        if (const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(colorId, true))
            cells.push_back(std::make_shared<VtUILayoutDyeColorSlot::ItemSlotData>(color));
    // Set before the layout is built, because a spawning cell compares its colour with this id to
    // decide on its mark.
    m_dyeSkinColorId = cells.empty() ? 0 : cells.front()->ColorListData->ColorId;
    if (!m_scrollView) return;
    m_scrollView->AutoSettingLayout(false, int(cells.size()), cells);
    CenterRow(*m_scrollView);
}

// Finds the areas that the dye works on, and selects the first.
void VtUIWindowDyePreview::FindAreas() {
    const Row<DBC_ItemData> hair = m_dyeItemData->IsDyeingHair ? WornItem(eEquip::Hair) : nullptr;
    const Row<DBC_ItemData> clothes = m_dyeItemData->IsDyeingCloth ? WornItem(eEquip::Clothes) : nullptr;
    CDDyePreview& shown = Shown();
    shown.SetIsDyeingHair(hair && hair->IsSkinColorA);
    shown.SetIsDyeingHairAcc(hair && hair->IsSkinColorB);
    shown.SetIsDyeingCloth_01(clothes && clothes->IsSkinColorA);
    shown.SetIsDyeingCloth_02(clothes && clothes->IsSkinColorB);
    bool isFound = false;
    // An area that can't be dyed leaves isFound alone, and exchange returns false only for the
    // first area that can. If the hair can't be dyed but its accessory and the first clothes area
    // can, the calls give false, true, false, false. The order of the calls below therefore sets
    // the priority.
    const auto isFirst = [&isFound](bool isDyeable) { return isDyeable && !std::exchange(isFound, true); };
    shown.SetIsSelectHair(isFirst(shown.IsDyeingHair()));
    shown.SetIsSelectHairAcc(isFirst(shown.IsDyeingHairAcc()));
    shown.SetIsSelectCloth_01(isFirst(shown.IsDyeingCloth_01()));
    shown.SetIsSelectCloth_02(isFirst(shown.IsDyeingCloth_02()));
    if (!isFound) VtString::Notice(VtString::Get(Ref_MessageBox::Preview_Dyeing_Fail));
}

void VtUIWindowDyePreview::SetDyeSkinColorId(int32_t colorId) {
    m_dyeSkinColorId = colorId;
    UpdateCharEquipItem();
    if (m_scrollView)
        for (auto* cell : m_scrollView->FindDrawItems<VtUILayoutDyeColorSlot>(true, true)) cell->CheckSelected();
}

void VtUIWindowDyePreview::UpdateCharEquipItem() {
    if (!CDUser::Mine()) return;
    CDDyePreview& shown = Shown();
    const auto paint = [this](eEquip slot, bool isAreaA, bool isSelected) {
        // An unselected area is painted with 0, which brings back the player's own colour.
        return Paint(slot, isAreaA, isSelected ? m_dyeSkinColorId : 0);
    };
    const int32_t hair = paint(eEquip::Hair, true, shown.IsSelectHair());
    shown.SetIsTwoToneHair(CountTones(hair) > 1);
    shown.SetHairColor01(VtUtil::GetColorById(hair, 0));
    // A plain hair colour has no second tone, so both swatches show tone 0.
    shown.SetHairColor02(VtUtil::GetColorById(hair, shown.IsTwoToneHair() ? 1 : 0));
    // A hair's accessory takes plain colours only.
    const bool takesColor = shown.IsSelectHairAcc() && CountTones(m_dyeSkinColorId) == 0;
    shown.SetHairAccColor(VtUtil::GetColorById(paint(eEquip::Hair, false, takesColor)));
    shown.SetCloth01Color(VtUtil::GetColorById(paint(eEquip::Clothes, true, shown.IsSelectCloth_01())));
    shown.SetCloth02Color(VtUtil::GetColorById(paint(eEquip::Clothes, false, shown.IsSelectCloth_02())));
    if (m_objMyCharHandler) m_objMyCharHandler->UpdateCharColor();
    EventExecuteUpdateInfo();
}

void VtUIWindowDyePreview::ToggleArea(bool isDyeable, Observable<bool>& isSelected) {
    if (!isDyeable) {
        VtString::Notice(VtString::Get(Ref_MessageBox::Dyeing_Part_Fail));
        return;
    }
    // Only this area's flag changes, so the other areas keep their colours. Clearing it gives the
    // area its own colour back.
    isSelected.Set(!isSelected.Get());
    UpdateCharEquipItem();
}

void VtUIWindowDyePreview::OnButton_selectHair() { ToggleArea(Shown().IsDyeingHair(), Shown().IsSelectHairProperty); }

void VtUIWindowDyePreview::OnButton_selectHiarAcc() {
    // While a palette of two or more tones is chosen, a tap gives the same notice as an area that
    // can't be dyed.
    ToggleArea(Shown().IsDyeingHairAcc() && CountTones(m_dyeSkinColorId) < 2, Shown().IsSelectHairAccProperty);
}

void VtUIWindowDyePreview::OnButton_selectCloth01() {
    ToggleArea(Shown().IsDyeingCloth_01(), Shown().IsSelectCloth_01Property);
}

void VtUIWindowDyePreview::OnButton_selectCloth02() {
    ToggleArea(Shown().IsDyeingCloth_02(), Shown().IsSelectCloth_02Property);
}

void VtUIWindowDyePreview::OnButton_turnLeftButton() { TurnCharacter(m_objMyCharHandler.Get(), -1); }
void VtUIWindowDyePreview::OnButton_turnRightButton() { TurnCharacter(m_objMyCharHandler.Get(), 1); }
