/*
 * Fills a cell when the list spawns it and reacts to clicks on it. OnSpawnedDrawItem and OnClick
 * fetch the cell's entry and pass it to the virtual ShowEntry and OnDrawItemClick, which the rate
 * and select cells override. The select cell stores no choice of its own: it asks the selection
 * window for the state and sends clicks there.
 */
#include "game/items/boxes/VtUILayoutTreasureItemSlot.h"

#include <cmath>

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTreasureItemSlot, VtUILayoutDrawItem, FIELD(ItemIcon), FIELD(m_ObjectHandler),
         FIELD(Label_Item_Amount), FIELD(Group_NPC), FIELD(Sprite_NPC), FIELD(Label_GF_Amount), FIELD(Label_Name),
         FIELD(Label_Desc))
DESCRIBE(VtUILayoutTreasureItemRateSlot, VtUILayoutTreasureItemSlot, FIELD(Label_Rate))
DESCRIBE(VtUILayoutTreasureItemSelectSlot, VtUILayoutTreasureItemSlot, FIELD(Select_On), FIELD(Select_Off))

eVtLayoutSpawnResult VtUILayoutTreasureItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>()) {
        ShowEntry(data->entry);
        EventExecuteUpdateInfo();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTreasureItemSlot::ShowEntry(const TreasureItemData& entry) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(entry.ItemId, true);
    const bool isAffection = item && item->ItemType == Ref_ItemType::GETGFITEM;
    VtUtil::SetLabelText(Label_Name.Get(), item ? std::string(item->GetName()) : "");
    VtUtil::SetLabelText(Label_Desc.Get(), item ? ItemTexts::GetDescription(*item) : "");
    VtUtil::SetActive(Group_NPC.Get(), isAffection);
    // An amount is shown only above 1, so a single item has no number.
    VtUtil::SetActive(Label_GF_Amount.Get(), entry.ItemCount > 1);
    VtUtil::SetLabelText(Label_GF_Amount.Get(), ItemTexts::GetSigned(entry.ItemCount));
    VtUtil::SetActive(Label_Item_Amount.Get(), !isAffection && entry.ItemCount > 1);
    VtUtil::SetLabelText(Label_Item_Amount.Get(), VtUtil::GetComma(entry.ItemCount));
    // The item can't be null here, because isAffection is true only for a row that was found.
    if (isAffection) VtUtil::SetAtlasSprite(Sprite_NPC.Get(), item->AtlasType, item->IconId);
    if (!ItemIcon) return;
    VtUtil::SetActive(ItemIcon.Get(), !isAffection);
    // Emptying comes first because SetItemSlot isn't called for affection or an unknown item, and
    // an earlier icon could otherwise remain.
    ItemIcon->EmptySlot();
    // The icon is given a count of 1 since Label_Item_Amount shows the real amount.
    if (item && !isAffection) ItemIcon->SetItemSlot(entry.ItemId, 1, GetListRect(*this));
    ItemIcon->ShowObject(m_ObjectHandler.Get(), item, GetListRect(*this));
}

void VtUILayoutTreasureItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // The object was shown through the handler in ShowEntry and must go when the cell does.
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutTreasureItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>()) OnDrawItemClick(data->entry);
}

void VtUILayoutTreasureItemSlot::OnDrawItemClick(const TreasureItemData& entry) {
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = entry.ItemId, .Item_Count = entry.ItemCount});
}

std::string VtUILayoutTreasureItemRateSlot::GetRateText(const TreasureItemData& entry) {
    static constexpr const char* colors[] = {"000000", "2634BC", "DB0B0B", "009242", "8E078E", "E86828", "746148"};
    // Group 1 uses the first colour and group 3 the third. A group of 0 wraps to a huge index and,
    // like group 8, fails the range test below and gets the first colour.
    const size_t group = size_t(entry.itemGroup) - 1;
    // Rounds to four decimals: 33.33333 becomes 333333 after scaling and rounding, then 33.3333.
    const double percent = std::nearbyint(double(entry.ItemRealRate) * 10'000) / 10'000;
    return Format("[{0}][c]{1}%", colors[group < std::size(colors) ? group : 0], percent);
}

void VtUILayoutTreasureItemRateSlot::ShowEntry(const TreasureItemData& entry) {
    VtUILayoutTreasureItemSlot::ShowEntry(entry);
    VtUtil::SetLabelText(Label_Rate.Get(), GetRateText(entry));
}

void VtUILayoutTreasureItemSelectSlot::ShowEntry(const TreasureItemData& entry) {
    VtUILayoutTreasureItemSlot::ShowEntry(entry);
    // Runs on every fill, so a cell that is spawned after the choice was made still shows the
    // right mark.
    CheckSelected();
}

// Exactly one of the two marks is asked to show, and without data or a window it is Select_Off.
// The test uses the item id, so two entries with the same item are marked together.
void VtUILayoutTreasureItemSelectSlot::CheckSelected() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    const VtUIWindowTreasureBoxSelect* window = VtUIMode::WindowTreaseurSelectBox();
    const bool isChosen = data && window && window->IsSelectedItem(data->entry.ItemId);
    VtUtil::SetActive(Select_On.Get(), isChosen);
    VtUtil::SetActive(Select_Off.Get(), !isChosen);
}

// A click toggles the choice. The marks aren't touched here; they follow when CheckSelected runs
// again. Selecting passes the whole entry, while deselecting needs just the id.
void VtUILayoutTreasureItemSelectSlot::OnDrawItemClick(const TreasureItemData& entry) {
    VtUIWindowTreasureBoxSelect* window = VtUIMode::WindowTreaseurSelectBox();
    if (!window) return;
    if (window->IsSelectedItem(entry.ItemId))
        window->DeselectItem(entry.ItemId);
    else
        window->SelectItem(entry);
}
