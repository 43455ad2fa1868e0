/*
 * Lists the items that can be exchanged, narrows them by tab, search or filter, and passes the
 * ticked ones to the exchange window. The candidates are shared objects held by CDExchangeSelect,
 * and the tick is stored in them, not in the cells, so it survives any change of the list.
 * Searches and filters start from the full list; UpdateLayoutScrollDataList then applies the tab
 * and fills the cells. OnShowBefore loads the candidates before OnShowAfter picks a tab, and
 * OnHideBefore drops them.
 */
#include "game/shop/exchange/VtUIWindowExchangeItemSelect.h"

#include "core/text/VtUtilText.h"
#include "data/rules/ExchangeTerms.h"
#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/dress/room/SortClothes.h"
#include "game/dress/room/VtUIWindowDressroomFilterPopup.h"
#include "game/items/SortByDecoPoint.h"
#include "game/shop/exchange/CDExchangeSelect.h"
#include "game/shop/exchange/VtUIWindowExchangeItem.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(VtUIWindowExchangeItemSelect_eShowTabType, {"Keep", 0}, {"Reset", 1})
DESCRIBE(VtUIWindowExchangeItemSelect, VtUIWindowItemSelectBase, FIELD(wdg_FurnitureFilterGroup),
         FIELD(wdg_DressFilterGroup), FIELD(maxSelectCount), FIELD(onShowTabType), FIELD(defaultTabHandlerIndex))
HANDLERS(VtUIWindowExchangeItemSelect, HANDLER(OnButton_Select), HANDLER(OnButton_ResetSelect),
         HANDLER(OnButton_Search), HANDLER(OnButton_FurnitureItemFilter), HANDLER(OnButton_DressItemFilter))
DESCRIBE(VtUILayoutExchangeItemSlot, VtUILayoutOwnedItemSlot, FIELD(m_toggleGroup), FIELD(widgetSpecialExchangable),
         FIELD(wdg_upArrowToolTipPosition), FIELD(wdg_downArrowToolTipPosition), FIELD(isToolTipUpArrow))
HANDLERS(VtUILayoutExchangeItemSlot, HANDLER(OnButton_SelectExchangeItem))

namespace {

using Candidate = std::shared_ptr<VtExchangeData>;

// Goes through the full list, so a new search or filter replaces the previous one instead of
// narrowing it further. Candidates without an item row are left out. The result shares its objects
// with CDExchangeSelect, so a tick set through it counts there too.
template <class Test>
VtUIWindowExchangeItemSelect::Candidates FindCandidates(const Test& passes) {
    VtUIWindowExchangeItemSelect::Candidates found;
    for (const Candidate& candidate : CDExchangeSelect::Get()->ExchangeDataList)
        if (const Row<DBC_ItemData> item = candidate->ItemData(); item && passes(*item)) found.push_back(candidate);
    return found;
}

// The value of an item's first buff, or -1 if the item has no buff.
int32_t GetBuffValue(Row<DBC_ItemData> item) {
    // The -1 keeps an item without a buff apart from one whose buff value is 0.
    if (!item || item->BuffDescArray.empty()) return -1;
    const List<int32_t> values = VtUtil::GetItemBuffValues(item, item->BuffDescArray.front());
    return values.empty() ? -1 : values.front();
}

bool IsSpecialExchangeItem(int32_t itemId) {
    const Row<DBC_ExchangeItemData> row = ExchangeTerms::FindForMachine(itemId);
    // One piece of furniture or clothing among the rewards is enough. An item without an exchange
    // row is not special, and reward ids without an item row are skipped.
    return row && std::ranges::any_of(row->RewItemIdArray, [](int32_t rewardId) {
               const Row<DBC_ItemData> reward = DBC_ItemData::GetData(rewardId, false);
               return reward &&
                      (reward->ItemType == Ref_ItemType::PLACEITEM || reward->ItemType == Ref_ItemType::CLOTHITEM);
           });
}

}  // namespace

void VtUIWindowExchangeItemSelect::OnAwakeUI() {
    VtUIWindowItemSelect::OnAwakeUI();
    CDExchangeSelect::Get()->SetMaxSelectCount(maxSelectCount);
}

void VtUIWindowExchangeItemSelect::OnShowBefore() {
    VtUIWindowItemSelect::OnShowBefore();
    // The limit is stored in CDExchangeSelect, not in this window, so it is set again for this
    // showing before the candidates are loaded.
    CDExchangeSelect::Get()->SetMaxSelectCount(maxSelectCount);
    CDExchangeSelect::Get()->UpdateExchangeDataListFromInventory();
    SetContext(CDExchangeSelect::Get());
}

void VtUIWindowExchangeItemSelect::OnShowAfter() {
    Ref_ItemType shown = currentTabItemType;
    if (onShowTabType == eShowTabType::Reset) {
        // `last` must not fall below 0, because std::clamp needs a lower bound that doesn't exceed
        // the upper one. With three tabs, an index of 5 becomes 2 and -1 becomes 0. Without tabs,
        // the lookup of index 0 finds nothing, and the tab type is Max.
        const int last = std::max(int(tabHandlers.size()) - 1, 0);
        const Ref<VtUISelectTabHandler>* tab = tabHandlers.At(std::clamp(defaultTabHandlerIndex, 0, last));
        shown = tab ? (*tab)->m_TabType : Ref_ItemType::Max;
    }
    // The toggles that don't match are switched off as well, so the tab of an earlier showing
    // doesn't stay marked.
    for (const Ref<VtUISelectTabHandler>& tab : tabHandlers)
        VtUtil::SetToggle(tab->Get<Toggle>(), tab->m_TabType == shown);
    UpdateSelectTabByType(shown);
    VtUIWindowItemSelect::OnShowAfter();
}

void VtUIWindowExchangeItemSelect::OnHideBefore() {
    VtUIWindowItemSelect::OnHideBefore();
    CDExchangeSelect::Get()->ExchangeDataList.clear();
}

void VtUIWindowExchangeItemSelect::UpdateSelectTabByType(Ref_ItemType type) {
    const bool isFurniture = type == Ref_ItemType::PLACEITEM, isClothes = type == Ref_ItemType::CLOTHITEM;
    VtUtil::SetActive(wdg_FurnitureFilterGroup.Get(), isFurniture);
    VtUtil::SetActive(wdg_DressFilterGroup.Get(), isClothes);
    // Max means no restriction: UpdateLayoutScrollDataList skips its type test for it.
    VtUIWindowItemSelect::UpdateSelectTabByType(isFurniture || isClothes ? type : Ref_ItemType::Max);
}

void VtUIWindowExchangeItemSelect::UpdateLayoutScroll(bool isSaveScrollPos) {
    // This is the way back to the full list. `narrowedTo` is updated before the list is filled,
    // here as in the search and the filters.
    narrowedTo.clear();
    UpdateLayoutScrollDataList(CDExchangeSelect::Get()->ExchangeDataList, isSaveScrollPos);
}

void VtUIWindowExchangeItemSelect::UpdateLayoutScrollDataList(const Candidates& list, bool isSaveScrollPos) {
    // The argument can be CDExchangeSelect's own list, and erasing from that would lose the
    // candidates of the other tabs. The copy holds the same shared objects, so ticks still reach
    // the originals.
    Candidates listed = list;
    if (currentTabItemType != Ref_ItemType::Max)
        std::erase_if(listed, [this](const Candidate& candidate) {
            const Row<DBC_ItemData> item = candidate->ItemData();
            return !item || item->ItemType != currentTabItemType;
        });
    FillList<VtUILayoutOwnedItemSlot::ItemSlotData>(itemLayout.Get(), isSaveScrollPos, listed);
    // Emptiness is judged after the tab test: five matching clothes still count as an empty list
    // on the furniture tab.
    ShowNotes(listed.empty());
    EventExecuteUpdateInfo();
}

void VtUIWindowExchangeItemSelect::OnSelectItem() {
    if (VtUIWindowExchangeItem* machine = VtUIMode::WindowExchangeMain().IfShown())
        machine->SetSelectedItemList(CDExchangeSelect::Get()->ListSelected());
}

void VtUIWindowExchangeItemSelect::OnButton_Select() {
    // Must come before closing, because OnHideBefore clears the candidates from which the
    // selection is taken.
    OnSelectItem();
    CloseWindow();
}

void VtUIWindowExchangeItemSelect::OnButton_ResetSelect() {
    // The popups hold filter choices of their own. They are reset too, so that they agree with the
    // full list shown below.
    if (auto* popup = VtUIWindowOf<VtUIWindowInventoryFilterPopup>(eVtWindowType::Popup_Inventory_Filter).Get())
        popup->ResetFilter();
    if (auto* popup = VtUIWindowOf<VtUIWindowDressroomFilterPopup>(eVtWindowType::Popup_Dressroom_Filter).Get())
        popup->ResetFilter();
    // Cells read the tick from the data when they are spawned, so the ticks must be cleared before
    // the list is refilled.
    CDExchangeSelect::Get()->ResetAllSelectData();
    UpdateLayoutScroll(false);
}

void VtUIWindowExchangeItemSelect::OnButton_Search() {
    if (auto* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search).Get())
        popup->ShowSearchPopup({this, &VtUIWindowExchangeItemSelect::OnExchangeItemSearch});
}

void VtUIWindowExchangeItemSelect::OnExchangeItemSearch(const std::string& keyword) {
    // Set before the search, because the test below compares names with the trimmed text. For
    // example, " Sofa " finds "Red sofa", as case is ignored.
    narrowedTo = VtUtil::Trim(keyword);
    UpdateLayoutScrollDataList(FindCandidates([&](const DBC_ItemData& item) {
                                   return VtUtil::IsContainStringIgnoreCase(item.GetName(), narrowedTo);
                               }),
                               false);
}

void VtUIWindowExchangeItemSelect::OnButton_FurnitureItemFilter() {
    using Apply = Callback<const VtFlagFilterInfo<eInventoryFilterFlag>&>;
    if (auto* popup = VtUIWindowOf<VtUIWindowInventoryFilterPopup>(eVtWindowType::Popup_Inventory_Filter).Get())
        popup->ShowFilterPopup(Apply(this, &VtUIWindowExchangeItemSelect::OnExchangeFurnitureItemFilter));
}

void VtUIWindowExchangeItemSelect::OnExchangeFurnitureItemFilter(const VtFlagFilterInfo<eInventoryFilterFlag>& filter) {
    using enum eInventoryFilterFlag;
    // Without a real choice, the full list returns, and `narrowedTo` is cleared with it.
    if (filter.FlagFilterValue == None || filter.IsHaveFilter(Default)) return UpdateLayoutScroll(false);
    // A copy, so that the sorting below doesn't reorder the shared list. If the test on the
    // default flags succeeds, no item is filtered out and the choice only affects the order.
    Candidates list = CDExchangeSelect::Get()->ExchangeDataList;
    if (!filter.IsHaveFilter(PlaceType_Default | SpecialObject_Default))
        list = FindCandidates([&](const DBC_ItemData& item) { return filter.IsMatchFilterInGameData(item); });
    SortByDecoPoint(list, filter, [](const Candidate& candidate) { return candidate->ItemData(); });
    narrowedTo = VtString::Get(Ref_UIString::Title_Inventory_Filter);
    UpdateLayoutScrollDataList(list, false);
}

void VtUIWindowExchangeItemSelect::OnButton_DressItemFilter() {
    using Apply = Callback<const VtFlagFilterInfo<eDressroomFilterFlag>&>;
    if (auto* popup = VtUIWindowOf<VtUIWindowDressroomFilterPopup>(eVtWindowType::Popup_Dressroom_Filter).Get())
        popup->ShowFilterPopup(Apply(this, &VtUIWindowExchangeItemSelect::OnExchangeDressItemFilter));
}

void VtUIWindowExchangeItemSelect::OnExchangeDressItemFilter(const VtFlagFilterInfo<eDressroomFilterFlag>& chosen) {
    using enum eDressroomFilterFlag;
    // Only the flags are carried over into the dressroom type, whose matching and sorting are used
    // below.
    const VtDressroomFlagFilterInfo filter(chosen.FlagFilterValue);
    if (filter.FlagFilterValue == None || filter.IsHaveFilter(Default)) return UpdateLayoutScroll(false);
    // Unlike the furniture filter, this one has no shortcut past the item test, so candidates
    // without an item row are gone before the sorting.
    Candidates list = FindCandidates([&](const DBC_ItemData& item) { return filter.IsMatchFilterInGameData(item); });
    SortClothes(list, filter, [](const Candidate& candidate) {
        const Row<DBC_ItemData> item = candidate->ItemData();
        // Two pieces of the same item share the row and the buff value; the unique key is the part
        // of the rank that can still differ.
        return ClothesRank{item, GetBuffValue(item), candidate->m_UniqueKey};
    });
    narrowedTo = VtString::Get(Ref_UIString::Title_Inventory_Filter);
    UpdateLayoutScrollDataList(list, false);
}

eVtLayoutSpawnResult VtUILayoutExchangeItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutOwnedItemSlot::OnSpawnedDrawItem(ownerItem);
    if (const VtExchangeData* data = GetExchangeData()) {
        VtUtil::SetActive(m_toggleGroup.Get(), data->isSelect);
        VtUtil::SetActive(widgetSpecialExchangable.Get(), IsSpecialExchangeItem(data->m_itemId));
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExchangeItemSlot::OnButton_SelectExchangeItem() {
    VtExchangeData* data = GetExchangeData();
    if (!data) return;
    CDExchangeSelect& selection = *CDExchangeSelect::Get();
    // If the limit prevents the tick, a message names the limit. In either case the tick is then
    // redrawn from the data, so the cell can't show a state that the data doesn't have.
    if (!selection.Toggle(*data))
        VtString::MsgBox(Ref_MessageBox::ExchangeItem_MaxSelect, {}, selection.MaxSelectCount());
    VtUtil::SetActive(m_toggleGroup.Get(), data->isSelect);
    if (const Row<DBC_ItemData> item = data->ItemData(); item && data->isSelect) AttachToolTip(*item);
}

void VtUILayoutExchangeItemSlot::AttachToolTip(const DBC_ItemData& item) {
    // The choice of a side needs the list's clipping rectangle, so a cell outside a scroll view
    // shows no tooltip.
    auto* list = dynamic_cast<VtUILayoutScrollView*>(mLayoutSystem.Get());
    VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString();
    if (!list || !tooltip) return;
    const auto placeOf = [this](bool isUp) -> Node& {
        // A place that the layout leaves out is replaced by the cell itself.
        const Ref<Node>& place = isUp ? wdg_upArrowToolTipPosition : wdg_downArrowToolTipPosition;
        return place ? *place : GetNode();
    };
    const glm::vec3 preferred = placeOf(isToolTipUpArrow).GetPosition();
    // Keeps the preferred side if its place is visible in the list, and otherwise takes the other
    // side. With "up" preferred, visible gives true == true, so up; hidden gives false == true, so
    // down. With "down" preferred, hidden gives false == false, so up. The other side is not
    // tested for visibility.
    const bool isUp = list->IsInClippingRect(preferred.x, preferred.y) == isToolTipUpArrow;
    tooltip->ShowTooltip(item.GetName(), placeOf(isUp), Pivot::Center, true, isUp);
}
