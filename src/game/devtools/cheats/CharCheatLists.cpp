// Lists the items that each slot of the character viewer shows one after another.
#include "game/devtools/cheats/CDEnumCharAccCheat.h"
#include "game/devtools/cheats/VtUIWindowCharCheatViewer.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "generated/data/DBC_AccPartType.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopSetItem.h"
#include "generated/enums/Ref_AccPartType.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "net/VtNetRandom.h"

namespace {

using Viewer = VtUIWindowCharCheatViewer;

// Collects the items that a shop table refers to. Rows without a matching item are skipped. An
// item that is in several rows is collected several times, and the icon check in
// ClassificationCharItemBySkinTyp later removes most such repeats.
template <class Table>
Viewer::Items ItemsOf() {
    Viewer::Items items;
    for (const Row<Table> row : Table::GetAll())
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(row->ItemId, false)) items.push_back(item);
    return items;
}

Viewer::Items ItemsOf(Viewer::Shop_Category category) {
    switch (category) {
        case Viewer::Shop_Category::All:
            return {DBC_ItemData::GetAll().begin(), DBC_ItemData::GetAll().end()};
        case Viewer::Shop_Category::Shop:
            return ItemsOf<DBC_ShopSetItem>();
        case Viewer::Shop_Category::NPC_Shop:
            return ItemsOf<DBC_ShopGoods>();
        case Viewer::Shop_Category::LuckyBox:
            return ItemsOf<DBC_LBGoods>();
        case Viewer::Shop_Category::Max:
            break;
    }
    return {};
}

}  // namespace

// Sorts the category's items into groups that don't depend on the body. GetCharSkinByGender then
// builds the slots' lists from them, so a change of body or order can start from these groups
// without reading the tables again.
void VtUIWindowCharCheatViewer::SetItemListByShopCategory(Shop_Category category) {
    m_charSkinAllItems.clear();
    m_charAccSkinAllItems.clear();
    for (const Row<DBC_ItemData> item : ItemsOf(category)) ClassificationCharItemBySkinTyp(item);
    GetCharSkinByGender();
}

void VtUIWindowCharCheatViewer::ClassificationCharItemBySkinTyp(Row<DBC_ItemData> item) {
    using enum Type_ItemCharSkinType;
    if (item->IsTestData || !item->IsShow) return;
    const bool isAccessory = item->SkinType == ZACC;
    if (!isAccessory && item->SkinType != EYE && item->SkinType != HAIR && item->SkinType != CLOTHES) return;
    // Accessories are grouped by the part they are worn on, the others by skin type. Indexing
    // creates a group when its first item arrives.
    Items& items = isAccessory ? m_charAccSkinAllItems[item->AccPartType] : m_charSkinAllItems[item->SkinType];
    const bool looksLikeAnother =
        std::ranges::any_of(items, [item](Row<DBC_ItemData> other) { return other->IconId == item->IconId; });
    // Two hair items with the same icon leave only the first in the group. Two eye items with the
    // same icon both stay. The comparison covers only the item's own group.
    if (item->SkinType == EYE || !looksLikeAnother) items.push_back(item);
}

// Rebuilds each slot's list for the current body. The lists must be emptied first because
// AddFitting only appends.
void VtUIWindowCharCheatViewer::GetCharSkinByGender() {
    for (Items& items : m_playSkinTypeDic) items.clear();
    // -1 means that no item has been shown yet. UpdateNextItem adds one before it shows an item,
    // so playing starts at item 0.
    m_currIndex.fill(-1);
    AddFitting(Eye, m_charSkinAllItems[Type_ItemCharSkinType::EYE]);
    AddFitting(Hair, m_charSkinAllItems[Type_ItemCharSkinType::HAIR]);
    AddFitting(Clothes, m_charSkinAllItems[Type_ItemCharSkinType::CLOTHES]);
    // Accessory lists depend on the kinds chosen in the popups, so they are filled and shuffled
    // through SelectedPopupItem.
    for (const Play_SkinType slot : {Acc01, Acc02, Acc03, Acc04}) SelectedPopupItem(slot);
    for (const Play_SkinType slot : {Eye, Hair, Clothes}) Shuffle(slot);
    for (int32_t slot = 0; slot < Max; ++slot) UpdateCountLabel(slot);
}

// Appends the items that are made for the figure's body.
void VtUIWindowCharCheatViewer::AddFitting(Play_SkinType slot, const Items& items) {
    const Ref_CharData body = Ref_CharData(EditLook().Char_ID());
    for (const Row<DBC_ItemData> item : items)
        for (const Ref_CharData fitting : item->ReqBodyTypeArray)
            if (fitting == body) m_playSkinTypeDic[slot].push_back(item);
}

// Does nothing in sequence mode. Otherwise it works from the end of the list and swaps the last
// unplaced item with a random one. With three items, the bounds are 3 and then 2; the loop stops
// at 1, as a single item has nowhere to go. Empty lists are left alone.
void VtUIWindowCharCheatViewer::Shuffle(Play_SkinType slot) {
    if (!m_isRandomPlaying) return;
    Items& items = m_playSkinTypeDic[slot];
    for (size_t left = items.size(); left > 1; --left)
        std::swap(items[left - 1], items[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(left)))]);
}

// Offers the same accessory kinds in all four popups. The context must exist before this runs,
// because AccListOf dereferences it.
void VtUIWindowCharCheatViewer::UpdateAccList() {
    for (const Play_SkinType slot : {Acc01, Acc02, Acc03, Acc04})
        AccListOf(slot).SetAccPartTypes(DBC_AccPartType::GetAll());
}

// Meant for accessory slots only: any value other than the first three gives the fourth list.
CDEnumCharAccList& VtUIWindowCharCheatViewer::AccListOf(Play_SkinType slot) const {
    return slot == Acc01   ? *m_charAccCheat->m_accSlot01
           : slot == Acc02 ? *m_charAccCheat->m_accSlot02
           : slot == Acc03 ? *m_charAccCheat->m_accSlot03
                           : *m_charAccCheat->m_accSlot04;
}

// Looks up which kind of accessory is chosen in the slot's popup, and adds accessories of this kind to the slot's list.
// Does nothing if another slot already shows this kind.
void VtUIWindowCharCheatViewer::SelectedPopupItem(Play_SkinType slot) {
    const auto& parts = AccListOf(slot).ItemCollection;
    const Context* chosen = parts.GetContext(parts.GetSelected());
    if (!chosen) return;  // nothing is chosen when the window first opens
    const CDEnumCharAccData& part = static_cast<const CDEnumCharAccData&>(*chosen);
    // Only other slots are compared, so the slot's own kind can be loaded again when the lists are
    // rebuilt.
    for (const Play_SkinType other : {Acc01, Acc02, Acc03, Acc04})
        if (other != slot && AccListOf(other).CurrSelectName() == part.Name()) return;
    AccListOf(slot).SetCurrSelectName(part.Name());
    // If the category has no accessory of this kind, indexing gives an empty group, and the count
    // label reads "0 / 0".
    AddFitting(slot, m_charAccSkinAllItems[Ref_AccPartType(part.dbcAccPartType->Value)]);
    Shuffle(slot);
    UpdateCountLabel(slot);
}
