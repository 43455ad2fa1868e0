// The dress room's list of clothes: its tabs, search and filter, and the marks on focused items.
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/FitRowsToHeight.h"
#include "game/dress/room/SortClothes.h"
#include "game/dress/room/VtUILayoutDressRoomSlot.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/room/VtUIWindowDressroomFilterPopup.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum Type_ItemCharSkinType;
using SlotData = VtUILayoutDressRoomSlot::ItemSlotData;

// SetByUniqueItem also creates one list in SkinItemDic for each entry here, so SelectSkinType
// finds a list for each of these kinds, even if it is empty.
constexpr Type_ItemCharSkinType Tabs[] = {CLOTHES, HAIR, EYE, ZACC, ALL};  // in the order of the toggles

}  // namespace

void VtUIWindowDressRoom::UpdateDressItemList() {
    if (CDUser* me = CDUser::Mine()) me->Inventory->SortByIndexUniqItems(me->Char->Char_ID());
    RefreshDressItemList();
}

// Fills the list without sorting the clothes again.
void VtUIWindowDressRoom::RefreshDressItemList() {
    // Comes first because the tabs, the search and the filter below all read their clothes from
    // SkinItemDic.
    SetByUniqueItem();
    if (!LastFilterInfo && LastSearchKeyword.empty()) return SelectSkinType(CurListItemCharSkinType);
    // Read before the search or filter runs again, as both refill the list without keeping its
    // position. The plain tab path above needs no such step, because SelectSkinType saves and
    // restores the position itself.
    const glm::vec2 position = SlotLayout ? SlotLayout->GetShowPosition() : glm::vec2(0);
    if (LastFilterInfo)
        OnDressroomFilterSelected(*LastFilterInfo);
    else
        OnDressroomSearch(LastSearchKeyword);
    if (!SlotLayout) return;
    SlotLayout->SetShowPosition(position);  // scrolls back to where the list was
    SlotLayout->ShowPositionToStartPosition();
    SlotLayout->ApplyStartPosition();
}

// Rebuilds the lists of all tabs from the inventory. Clothes that belong to another avatar, are
// worn in the edited look or are in SellItemList are left out. Without a user, the lists stay
// empty.
void VtUIWindowDressRoom::SetByUniqueItem() {
    for (const Type_ItemCharSkinType tab : Tabs) SkinItemDic[tab].clear();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    std::vector<int64_t> hiddenKeys;
    for (const auto& [slot, worn] : EditLook().EquipItems()) hiddenKeys.push_back(worn->Item_UniqueKey);
    for (const Unique& sold : SellItemList) hiddenKeys.push_back(sold->Item_UniqueKey);

    CDInventory::UniqueList listed, inSlots;
    for (const Unique& item : me->Inventory->UniqItems()) {
        // An AvatarId of 0 means that no avatar has the item. Clothes with the own avatar's id
        // stay in the list unless the edited look wears them, so an item that was just taken off
        // shows up at once.
        const bool isOtherAvatars = item->AvatarId > 0 && item->AvatarId != me->Avatar->AvatarId;
        if (isOtherAvatars || std::ranges::count(hiddenKeys, item->Item_UniqueKey) > 0) continue;
        listed.Add(item);
        // Clears the AvatarId in a copy, so that SetUniqueSlotCountInfo counts clothes that were just taken off.
        const auto stored = std::static_pointer_cast<CDInventoryUniqItem>(item->Clone());
        stored->AvatarId = 0;
        inSlots.Add(stored);
        const Row<DBC_ItemData> row = item->ItemData();
        // Without item data, Max is looked up instead of a kind. An item whose kind has no tab is
        // listed only under ALL.
        if (const auto tab = SkinItemDic.find(row ? row->SkinType : Max); tab != SkinItemDic.end())
            tab->second.push_back(item);
    }
    // Assigned after the loop, so that it replaces whatever the loop may have put under ALL and
    // holds each listed item, with or without item data.
    SkinItemDic[ALL].assign(listed.begin(), listed.end());
    CDEditMode::Get()->EditInventory->SetUniqueSlotCountInfo(inSlots, me->Inventory->DressRoomExpandDataID());
}

void VtUIWindowDressRoom::SelectSkinType(Type_ItemCharSkinType SkinType) {
    // Must run before SetSkinTypeTab changes CurListItemCharSkinType, or the position would be
    // saved for the new tab. If SkinType is the current tab, as in a refresh, the same position is
    // read back below and the list stays where it was.
    if (SlotLayout) ScrollPositions[CurListItemCharSkinType] = SlotLayout->GetShowPosition();
    LastSearchKeyword.clear();
    LastFilterInfo.reset();
    SetSkinTypeTab(SkinType);
    const auto items = SkinItemDic.find(SkinType);
    // For a kind without a list, the tab has changed by now but the rows stay as they are.
    if (items == SkinItemDic.end()) return;
    if (SlotLayout) SlotLayout->SetShowPosition(ScrollPositions[SkinType]);
    UpdateLayoutScroll(items->second, true);
}

// Changes the tab and its toggle, but not the list.
void VtUIWindowDressRoom::SetSkinTypeTab(Type_ItemCharSkinType SkinType) {
    CurListItemCharSkinType = SkinType;
    // The smaller size is the limit, so a layout with fewer toggles than Tabs works too.
    for (size_t i = 0; i < std::min(ToggleDressSkinType.size(), std::size(Tabs)); ++i)
        if (ToggleDressSkinType[i]) ToggleDressSkinType[i]->Set(Tabs[i] == SkinType, false);
}

// Fills the layout with one row per item, then adds the marks and notes. The tabs, the search and
// the filter all end here. Pass true for bShowPosSave to keep the scroll position that was set
// before.
void VtUIWindowDressRoom::UpdateLayoutScroll(const std::vector<Unique>& DisplayItems, bool bShowPosSave) {
    const CDUser* me = CDUser::Mine();
    if (!SlotLayout || !me) return;
    std::vector<VtUILayout::Data> rows;
    rows.reserve(DisplayItems.size());
    for (const Unique& item : DisplayItems) rows.push_back(std::make_shared<SlotData>(item));
    // Pads the list with empty rows up to the number of slots: 30 clothes in 50 slots give 20
    // empty rows. These rows share a single SlotData, so a change to one would change them all. If
    // there are more clothes than slots, no row is cut.
    if (const int32_t slots = me->Inventory->MaxUniqueSlotCount(); slots > int32_t(rows.size()))
        rows.resize(size_t(slots), std::make_shared<SlotData>());
    FitRowsToHeight(*SlotLayout);
    SlotLayout->AutoSettingLayoutArray(bShowPosSave, int(rows.size()), &rows);
    SettingIndicator();
    // Asks DisplayItems and not rows, since the padding can fill rows even if nothing was found.
    ShowNotes(DisplayItems.empty());
}

// Tells the player that a search or the filter hides some clothes, so that the clothes don't seem to be lost.
void VtUIWindowDressRoom::ShowNotes(bool isEmpty) {
    using enum eDressroomFilterFlag;
    const bool isFiltered =
        LastFilterInfo && LastFilterInfo->FlagFilterValue != None && LastFilterInfo->FlagFilterValue != Default;
    const bool isNarrowed = isFiltered || !LastSearchKeyword.empty();
    VtUtil::SetActive(NothingNote.Get(), isNarrowed && isEmpty);
    VtUtil::SetActive(NarrowedNote.Get(), isNarrowed);
    VtUtil::SetLabelText(NarrowedWord.Get(),
                         isFiltered ? VtString::Get(Ref_UIString::Title_Inventory_Filter) : Text(LastSearchKeyword));
}

void VtUIWindowDressRoom::OnClick_ItemSearch() {
    if (VtUIWindowSearchPopup* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search))
        popup->ShowSearchPopup({this, &VtUIWindowDressRoom::OnDressroomSearch});
}

void VtUIWindowDressRoom::OnClick_ItemFilter() {
    using Popup = VtUIWindowDressroomFilterPopup;
    if (Popup* popup = VtUIWindowOf<Popup>(eVtWindowType::Popup_Dressroom_Filter))
        popup->ShowFilterPopup(Callback<const VtFlagFilterInfo<eDressroomFilterFlag>&>(
            this, &VtUIWindowDressRoom::OnDressroomFilterSelected));
}

void VtUIWindowDressRoom::OnDressroomSearch(const std::string& searchKeyword) {
    LastSearchKeyword = searchKeyword;
    // A search and a filter replace each other: a keyword drops the filter here, and
    // OnDressroomFilterSelected clears the keyword.
    if (!searchKeyword.empty()) LastFilterInfo.reset();
    SetSkinTypeTab(ALL);
    std::vector<Unique> items = SkinItemDic[ALL];
    // The search ignores case and outer spaces and matches any part of the name, so " Red " finds
    // "Dark Red Hat". A keyword of spaces alone becomes an empty word, which matches every name.
    const std::string word = VtUtil::ToLower(VtUtil::Trim(searchKeyword));
    if (!searchKeyword.empty())
        std::erase_if(items, [&](const Unique& item) {
            const Row<DBC_ItemData> row = item->ItemData();
            return !row || VtUtil::ToLower(row->GetName()).find(word) == std::string::npos;
        });
    UpdateLayoutScroll(items, false);
}

void VtUIWindowDressRoom::OnDressroomFilterSelected(const VtFlagFilterInfo<eDressroomFilterFlag>& flagFilterInfo) {
    // Copied before emplace, because RefreshDressItemList passes *LastFilterInfo itself, and
    // emplace destroys that object. Don't use flagFilterInfo after the next line.
    const eDressroomFilterFlag value = flagFilterInfo.FlagFilterValue;
    const VtDressroomFlagFilterInfo& filter = LastFilterInfo.emplace(value);
    LastSearchKeyword.clear();
    SetSkinTypeTab(ALL);
    std::vector<Unique> items = SkinItemDic[ALL];
    if (value != eDressroomFilterFlag::None && value != eDressroomFilterFlag::Default) {
        std::erase_if(items, [&](const Unique& item) {
            const Row<DBC_ItemData> row = item->ItemData();
            return !row || !filter.IsMatchFilterInGameData(*row);
        });
        SortClothes(items, filter, [this](const Unique& item) {
            const Row<DBC_ItemData> row = item->ItemData();
            // Dereferencing row relies on the erase_if above, which has removed the items without
            // item data.
            return ClothesRank{row, GetItemBuffValueWithFilterInfo(*row), item->Item_UniqueKey};
        });
    }
    UpdateLayoutScroll(items, false);
}

// Returns the first value of the first buff whose own flag and whose type's flag are both in the
// filter, or -1 if there is none. Later buffs aren't considered, even if the matching one has no
// values. LastFilterInfo must be set.
int32_t VtUIWindowDressRoom::GetItemBuffValueWithFilterInfo(const DBC_ItemData& itemData) const {
    using Filter = VtDressroomFlagFilterInfo;
    for (const Ref_BuffDesc buff : itemData.BuffDescArray) {
        const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff, false);
        if (!row || !LastFilterInfo->IsHaveFilter(Filter::ConvertBuffDescToFilterFlag(buff)) ||
            !LastFilterInfo->IsHaveFilter(Filter::ConvertBuffTypeToFilterFlag(row->BuffType)))
            continue;
        const List<int32_t> values = VtUtil::GetItemBuffValues(&itemData, buff);
        return values.empty() ? -1 : values.front();
    }
    return -1;
}

void VtUIWindowDressRoom::FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option) {
    FocusIndicatorByItemID(List<int32_t>{itemID}, option);
}

void VtUIWindowDressRoom::FocusIndicatorByItemID(const List<int32_t>& itemIDList, eVtIndicatorOption option) {
    // Has to come before the list is stored, because it clears FocusItemIDList. The type Max makes
    // SettingIndicator compare item IDs instead of types.
    FocusIndicatorByItemType(Ref_ItemType::Max, option);
    FocusItemIDList = itemIDList;
}

// Only stores what to mark. The marks appear when SettingIndicator runs, which UpdateLayoutScroll
// does each time it has filled the rows.
void VtUIWindowDressRoom::FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option) {
    FocusItemIDList.clear();
    FocusItemType = itemType;
    FocusIndicatorOption = option;
}

// Marks the focused items and scrolls to them. The focus isn't cleared here, so the marks return
// after each refill, which creates new row data. SlotLayout must not be null; UpdateLayoutScroll
// checks this before the call.
void VtUIWindowDressRoom::SettingIndicator() {
    if (FocusItemIDList.empty() && FocusItemType == Ref_ItemType::Max) return;
    std::vector<const VtUILayoutItem*> marked;
    for (const VtUILayout::Item& item : SlotLayout->GetLayoutItems()) {
        SlotData* data = item->GetDrawData<SlotData>();
        const Row<DBC_ItemData> row = data ? data->ItemData() : nullptr;
        if (!row) continue;
        if (FocusItemType == Ref_ItemType::Max ? !FocusItemIDList.Contains(row->ItemId)
                                               : row->ItemType != FocusItemType)
            continue;
        data->IndicatorOption = FocusIndicatorOption;
        marked.push_back(item.get());
    }
    // The marks were written to the row data after the layout was filled, so the slots have to be
    // told to update.
    for (VtUILayoutDressRoomSlot* slot : SlotLayout->FindDrawItems<VtUILayoutDressRoomSlot>(true, false))
        slot->UpdateIndicator();
    // TopLeft is the start of the view in vertical and in horizontal lists.
    ScrollToMatches(SlotLayout.Get(), marked, eVtLayoutAlign::TopLeft);
}

bool VtUIWindowDressRoom::FocusDressItem(const std::function<bool(const CDInventoryUniqItem&)>& isWanted) {
    // IsEmpty is tested first because the padding rows have no item to hand to isWanted.
    return ScrollToFirst<SlotData>(SlotLayout.Get(),
                                   [&](const SlotData& row) { return !row.IsEmpty() && isWanted(*row.Item); });
}
