// Fills, filters, sorts and searches the lists of items that the player can place.
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIInput.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUser.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

using Stack = CDInventory::Stack;
using SlotData = VtUILayoutInventorySlot::ItemSlotData;

// Turns the edit's working inventory into the slots on screen, for the item list and for the list
// of skins. What the item list shows follows from `filters`, `isSearchKeyword` and
// `isFoundSorted`: the tabs, filters, sort buttons and search field change this state first, then
// refill the list, then bring the controls in line with it. A refill asks EditInventory for stacks
// and hands them to Fill, which builds the slot data. A click on a slot goes the other way,
// through OnLayoutEvent to the item info window, whose callbacks sell the item, place it or use it
// as a skin.
constexpr float ScrollToSkinSeconds = 0.1f;

// Any field type other than Room counts as FieldEdit here. `selectType` carries the filter of the
// category; callers pass EditSelectType::ALL to ignore the filters.
std::vector<Stack> FindItems(EditSearchType category, int32_t selectType, std::string_view keyword = {}) {
    const bool isInRoom = ObjectManager::GetCurFieldType() == FieldType::Room;
    return CDEditMode::Get()->EditInventory->GetInventoryItemsBySearchType(
        isInRoom ? CDEditMode::eKind::RoomEdit : CDEditMode::eKind::FieldEdit, category, selectType, keyword);
}

// The number that a sort compares. The size is width times height, so a 2 by 3 object and a 1 by 6
// object both give 6 and count as equal. Without item data, size and decoration give 0, but the
// amount still works because it doesn't need the data.
int64_t SortValueOf(const CDInventoryStackItem& stack, EditSortType sortType) {
    const Row<DBC_ItemData> item = stack.ItemData();
    if (sortType == EditSortType::TOTALCOUNT) return stack.Item_Count();
    if (sortType == EditSortType::SIZE && item) return item->PlaceWidth * item->PlaceHeight;
    return sortType == EditSortType::DECO && item ? item->DecoPoint : 0;
}

// Puts the largest value first, or last if IsReverseSort is true. Stacks with equal values keep the inventory's order.
void SortByType(std::vector<Stack>& stacks, EditSortType sortType, bool IsReverseSort) {
    // The pair compares IsEmpty first, and false sorts before true, so empty stacks come last in
    // both directions. The sign turns the ascending sort round: amounts 5, 9 and 2 become -5, -9
    // and -2, which puts 9 first, then 5, then 2.
    std::ranges::stable_sort(stacks, {}, [&](const Stack& stack) {
        return std::pair(stack->IsEmpty, SortValueOf(*stack, sortType) * (IsReverseSort ? 1 : -1));
    });
}

// Makes one slot for each stack, in the same order. The skin list keeps the returned items so that
// SetScrollBySkinKind can find a slot again; the item list doesn't need them.
List<VtUILayout::Item> Fill(VtUILayoutScrollView& list, const std::vector<Stack>& stacks, bool saveScrollPos,
                            bool hideFree, bool showSize) {
    std::vector<std::shared_ptr<SlotData>> slots;
    for (const Stack& stack : stacks) {
        slots.push_back(
            std::make_shared<SlotData>(stack, InvenType::Edit_Inven, false, eVtIndicatorOption{}, hideFree));
        slots.back()->ShowSize = showSize;
    }
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get()) {
        balloons->RemoveBalloon(Ref_BalloonIconType::INVENFREE);
        balloons->SettingInvenFreeBalloon(hideFree);
    }
    return list.AutoSettingLayout(saveScrollPos, int(slots.size()), slots);
}

// A scale of -1 on y turns the arrow upside down, so one picture serves both directions.
void FlipArrow(const Ref<Node>& arrow, bool isReversed) {
    if (arrow) arrow->SetLocalScale({1, isReversed ? -1 : 1, 1});
}

void ShowQuietly(const Ref<Toggle>& toggle, bool value) {
    if (toggle) toggle->Set(value, false);
}

// A toggle that the layout doesn't have counts as on, so nothing is hidden without it.
bool IsOff(const Ref<Toggle>& toggle) { return toggle && !toggle->GetValue(); }

}  // namespace

// Closes the filters and the sort list before the refill. Code that must not close them, such as
// SortBy, calls FillItemList instead.
void VtUIWindowRoomBottomEdit::UpdateInventoryUI(bool saveScrollPos) {
    InitEditPanels();
    FillItemList(saveScrollPos);
}

// A refill after placing or selling an item repeats a running search, so the results stay on
// screen.
void VtUIWindowRoomBottomEdit::FillItemList(bool saveScrollPos) {
    isSearchKeyword ? SearchByKeyword(saveScrollPos) : SetInventorySort(saveScrollPos);
}

// Each category has its own EditCategoryStatus, so a filter or an order chosen in one category
// leaves the others as they were.
void VtUIWindowRoomBottomEdit::SetInventorySort(bool saveScrollPos) {
    const EditCategoryStatus& status = filters.Current();
    std::vector<Stack> stacks = FindItems(status.SearchType, status.SelectType());
    SortByType(stacks, status.SortType, status.GetRevert());
    ShowItems(stacks, saveScrollPos, status.SortType == EditSortType::SIZE, Ref_GameString::EditMode_Empty);
}

// Searches TOTAL with EditSelectType::ALL, so the category and filters chosen before don't narrow
// the results. This changes CurrentSearchType, which is why OnClick_SearchByKeyword updates the
// tabs afterwards.
void VtUIWindowRoomBottomEdit::SearchByKeyword(bool saveScrollPos) {
    filters.CurrentSearchType = EditSearchType::TOTAL;
    const EditCategoryStatus& status = filters.Current();
    std::vector<Stack> stacks = FindItems(EditSearchType::TOTAL, EditSelectType::ALL, Search_Keyword());
    // Until the player picks an order, the results stay as the inventory returned them, and the
    // order stored for TOTAL isn't applied.
    if (isFoundSorted) SortByType(stacks, status.SortType, status.GetRevert());
    ShowItems(stacks, saveScrollPos, isFoundSorted && status.SortType == EditSortType::SIZE,
              Ref_GameString::EditMode_Search_FailedDesc);
}

void VtUIWindowRoomBottomEdit::ShowItems(const std::vector<Stack>& stacks, bool saveScrollPos, bool showSize,
                                         Ref_GameString whenEmpty) {
    if (!ItemLayoutScrollView) return;
    VtUtil::SetActive(Sprite_Empty.Get(), stacks.empty());
    if (stacks.empty()) VtUtil::SetLabelText(Label_Empty.Get(), VtString::Get(whenEmpty));
    Fill(*ItemLayoutScrollView, stacks, saveScrollPos, IsForceHideFree(), showSize);
}

void VtUIWindowRoomBottomEdit::UpdateInventoryUIOnlySkinItem(bool saveScrollPos, Type_ItemPlaceSkinType type,
                                                             bool loadAllSkins) {
    if (!SkinEditScrollView) return;
    const std::vector<Stack> skins = CDEditMode::Get()->EditInventory->GetDisplaySkinStackItems(type, loadAllSkins);
    VtUtil::SetActive(Sprite_Empty_Skin.Get(), skins.empty());
    // In the guild's hall, the text names the guild's shop, because skins from the home's shop can't be used there.
    const bool isInHall = ObjectManager::GetCurFieldType() == FieldType::Association;
    VtUtil::SetLabelText(Label_Empty_Skin.Get(), VtString::Get(isInHall ? Ref_UIString::Dsc_RoomEdit_Guild_No_Skins
                                                                        : Ref_UIString::Dsc_RoomEdit_NoSkins));
    m_ItemDatas_Skin = Fill(*SkinEditScrollView, skins, saveScrollPos, IsForceHideSkinFree(), false);
}

// Works on the items of the last skin refill, so call UpdateInventoryUIOnlySkinItem first. The
// first slot of the kind is taken. If there is none, nothing is scrolled or marked.
void VtUIWindowRoomBottomEdit::SetScrollBySkinKind(Type_ItemPlaceSkinType skinType) {
    if (!SkinEditScrollView) return;
    for (const VtUILayout::Item& item : m_ItemDatas_Skin) {
        SlotData* slot = item->GetDrawData<SlotData>();
        if (!slot || slot->IsEmpty() || !slot->ItemData() || slot->ItemData()->PlaceSkinType != skinType) continue;
        // Marks the slot. Scrolling isn't enough, because the slot may already be visible.
        slot->IndicatorOption = eVtIndicatorOption::DespawnByTouch;
        SkinEditScrollView->FocusLayoutRect(item.get(), eVtLayoutAlign::Center, ScrollToSkinSeconds);
        // IndicatorOption is part of the slot's data, so the cells that draw the slots must be
        // told to update.
        for (auto* cell : SkinEditScrollView->FindDrawItems<VtUILayoutInventorySlot>(true, true))
            cell->UpdateIndicator();
        return;
    }
}

// Trimmed, so a keyword of nothing but spaces counts as empty.
std::string VtUIWindowRoomBottomEdit::Search_Keyword() const {
    return Input_Keyword ? VtUtil::Trim(Input_Keyword->GetValue()) : std::string();
}

bool VtUIWindowRoomBottomEdit::IsForceHideFree() const { return IsOff(m_FreeWidgetToggle); }

bool VtUIWindowRoomBottomEdit::IsForceHideSkinFree() const { return IsOff(m_FreeSkinWidgetToggle); }

// With `isFilter`, the list is refilled even if the category stays the same, and InitEditPanels
// isn't called. A tap on a tab passes false: for the current tab it then just shows the panel,
// unless a search is running, which the tap ends.
void VtUIWindowRoomBottomEdit::SelectCategory(EditSearchType category, bool isFilter) {
    showEditUI(false);
    if (!isFilter && category == filters.CurrentSearchType && !isSearchKeyword) return;
    if (!isFilter) InitEditPanels();
    isSearchKeyword = false;
    filters.CurrentSearchType = category;
    // Farm objects can't be sorted by their decoration points.
    EditSortType& key = filters.Current().SortType;
    if (category == EditSearchType::FARMCRAFT && key == EditSortType::DECO) key = EditSortType::SIZE;
    // The old scroll position belongs to other contents, so it isn't kept.
    SetInventorySort(false);
    InitSortList();
}

// InitSortList offers the button for FURNITURE and FARMCRAFT, so whatever isn't furniture means
// farm objects here.
void VtUIWindowRoomBottomEdit::OnClick_Filter() {
    const bool isFurniture = filters.CurrentSearchType == EditSearchType::FURNITURE;
    TogglePanel(isFurniture ? Filter_Furniture : Filter_FarmCraft);
}

// A toggle also calls this when it first appears, although nothing has changed then.
void VtUIWindowRoomBottomEdit::SetFilter(EditSearchType category, bool EditCategoryStatus::* location,
                                         const Ref<Toggle>& toggle) {
    // The comparison also stops calls for a toggle that ShowFilters has just matched to `filters`.
    // Without it, such a call would switch the list to this toggle's category and end a search.
    if (!toggle || filters.Of(category).*location == toggle->GetValue()) return;
    filters.Of(category).*location = toggle->GetValue();
    SelectCategory(category, true);
}

// FURNITURE and FARMCRAFT have separate statuses, so Toggle_INDOOR of one doesn't affect the
// other.
void VtUIWindowRoomBottomEdit::OnToggle_Furniture_INDOOR() {
    SetFilter(EditSearchType::FURNITURE, &EditCategoryStatus::Toggle_INDOOR, Toggle_Furniture_INDOOR);
}

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_OUTDOOR() {
    SetFilter(EditSearchType::FURNITURE, &EditCategoryStatus::Toggle_OUTDOOR, Toggle_Furniture_OUTDOOR);
}

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_FLOOR() {
    SetFilter(EditSearchType::FURNITURE, &EditCategoryStatus::Toggle_FLOOR, Toggle_Furniture_FLOOR);
}

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_WALL() {
    SetFilter(EditSearchType::FURNITURE, &EditCategoryStatus::Toggle_WALL, Toggle_Furniture_WALL);
}

void VtUIWindowRoomBottomEdit::OnToggle_FarmCraft_INDOOR() {
    SetFilter(EditSearchType::FARMCRAFT, &EditCategoryStatus::Toggle_INDOOR, Toggle_FarmCraft_INDOOR);
}

void VtUIWindowRoomBottomEdit::OnToggle_FarmCraft_OUTDOOR() {
    SetFilter(EditSearchType::FARMCRAFT, &EditCategoryStatus::Toggle_OUTDOOR, Toggle_FarmCraft_OUTDOOR);
}

// Updates the tabs and the filters' toggles to match `filters`.
void VtUIWindowRoomBottomEdit::ShowFilters() {
    using enum EditSearchType;
    ShowQuietly(Toggle_Furniture_INDOOR, filters.Of(FURNITURE).Toggle_INDOOR);
    ShowQuietly(Toggle_Furniture_OUTDOOR, filters.Of(FURNITURE).Toggle_OUTDOOR);
    ShowQuietly(Toggle_Furniture_FLOOR, filters.Of(FURNITURE).Toggle_FLOOR);
    ShowQuietly(Toggle_Furniture_WALL, filters.Of(FURNITURE).Toggle_WALL);
    ShowQuietly(Toggle_FarmCraft_INDOOR, filters.Of(FARMCRAFT).Toggle_INDOOR);
    ShowQuietly(Toggle_FarmCraft_OUTDOOR, filters.Of(FARMCRAFT).Toggle_OUTDOOR);
    ShowQuietly(Btn_Toggle_Total, filters.CurrentSearchType == TOTAL);
    ShowQuietly(Btn_Toggle_Furniture, filters.CurrentSearchType == FURNITURE);
    ShowQuietly(Btn_Toggle_Food, filters.CurrentSearchType == FOOD);
    ShowQuietly(Btn_Toggle_FarmCraft, filters.CurrentSearchType == FARMCRAFT);
    InitSortList();
}

// Asks with ALL, because a category whose items are merely filtered out isn't empty and stays
// selected. Changes just the state; the list and the tabs have to be updated afterwards.
void VtUIWindowRoomBottomEdit::LeaveEmptyCategory() {
    const EditSearchType category = filters.CurrentSearchType;
    if (FindItems(category, EditSelectType::ALL).empty()) filters.CurrentSearchType = EditSearchType::TOTAL;
}

void VtUIWindowRoomBottomEdit::OnClick_SortList() {
    TogglePanel(Filter_SortList);
    InitSortList();
}

void VtUIWindowRoomBottomEdit::TogglePanel(const Ref<Node>& panel) {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would close the panel again
    // Read before InitEditPanels closes the panel. Read later, it would be false, and a tap on the
    // button of an open panel would open it again.
    const bool wasOpen = panel && panel->IsActive();
    InitEditPanels();
    if (!wasOpen) VtUtil::SetActiveWithTweenPlayer(panel.Get(), true);
}

// The choice is stored first, because the refill and InitSortList read it. During a search it goes
// to the status of TOTAL, and isFoundSorted makes SearchByKeyword apply it.
void VtUIWindowRoomBottomEdit::SortBy(EditSortType key) {
    filters.Current().ChooseSortType(key);
    isFoundSorted = isSearchKeyword;
    FillItemList(true);
    InitSortList();
}

void VtUIWindowRoomBottomEdit::InitSortList() {
    using enum EditSearchType;
    const EditCategoryStatus& status = filters.Current();
    const EditSearchType category = status.SearchType;
    VtUtil::SetActive(Btn_Filter.Get(), category == FURNITURE || category == FARMCRAFT);
    // A newly made status gives the default selection of the category, so the mark appears once
    // the player's selection differs from it.
    VtUtil::SetActive(FilterMark.Get(), status.SelectType() != EditCategoryStatus(category).SelectType());
    if (!Widget_Sort_List) return;

    // Each arrow shows the direction stored for its own key, even while the list is sorted by
    // another key.
    const auto showKey = [&](EditSortType key, const Ref<Toggle>& button, const Ref<Node>& arrow, bool isOffered) {
        VtUtil::SetActive(button.Get(), isOffered);
        ShowQuietly(button, status.SortType == key);
        FlipArrow(arrow, status.GetRevert(key));
    };
    // FOOD offers the amount alone, FARMCRAFT the amount and the size, TOTAL and FURNITURE all
    // three. The buttons are aligned again afterwards, because their number may have changed.
    showKey(EditSortType::DECO, Btn_Sort_Deco, Arrow_SortList_Deco, category == TOTAL || category == FURNITURE);
    showKey(EditSortType::SIZE, Btn_Sort_Size, Arrow_SortList_Size, category != FOOD);
    showKey(EditSortType::TOTALCOUNT, Btn_Sort_Amount, Arrow_SortList_Amount, true);
    Widget_Sort_List->ReAlign();

    FlipArrow(Arrow_SortList_Main, status.GetRevert());
    const Ref_UIString caption = status.SortType == EditSortType::TOTALCOUNT ? Ref_UIString::Title_Quantity_status
                                 : status.SortType == EditSortType::SIZE     ? Ref_UIString::Btn_RoomEdit_Size
                                                                             : Ref_UIString::Btn_RoomEdit_Deco;
    VtUtil::SetLabelText(Label_Edit_SortList.Get(), VtString::Get(caption));
}

void VtUIWindowRoomBottomEdit::OnClick_SearchByKeyword() {
    if (Search_Keyword().empty()) return SetTotalList();
    // Later refills read this flag and repeat the search. A new search starts unsorted, even if
    // the last one was sorted.
    isSearchKeyword = true;
    isFoundSorted = false;
    SearchByKeyword(false);
    ShowFilters();
}

// Runs for opening the search and, through OnClick_SearchEnd, for closing it. Both begin with the
// total list and an empty field; the field is then selected if it is running.
void VtUIWindowRoomBottomEdit::OnClick_SearchToggle() {
    InitEditPanels();
    SetTotalList();
    // Waits for the next frame, because the input field is still hidden.
    CallLater(0, [this] {
        if (Input_Keyword && Input_Keyword->IsRunning()) Input_Keyword->Select(true);
    });
}

void VtUIWindowRoomBottomEdit::OnClick_SearchEnd() {
    VtUtil::SetToggle(Toggle_Search.Get(), false);
    OnClick_SearchToggle();
}

// Passing true refills the list even if TOTAL is already selected. SelectCategory also ends the
// search, so the field is emptied to match.
void VtUIWindowRoomBottomEdit::SetTotalList() {
    SelectCategory(EditSearchType::TOTAL, true);
    ShowFilters();
    if (Input_Keyword) Input_Keyword->SetValue("");
}

// The refill reads IsForceHideFree again, which is enough to apply the toggle.
void VtUIWindowRoomBottomEdit::OnButton_Toggle_FreeIven() { UpdateInventoryUI(true); }

void VtUIWindowRoomBottomEdit::OnButton_Toggle_FreeSkinIven() {
    UpdateInventoryUIOnlySkinItem(true, Type_ItemPlaceSkinType::Max, true);
}

void VtUIWindowRoomBottomEdit::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item,
                                             VtUILayoutDrawItem* drawItem) {
    // Clicks are ignored until the window has slid in and the edit has begun.
    if (layoutEvent != eVtLayoutEvent::ClickDrawItem || !item || !CDEditMode::Get()->IsEditMode()) return;
    // While a tutorial runs, Lock_UI_Open blocks these clicks, and a slot that doesn't show the
    // indicator ignores them.
    if (const VtTutorialManager* tutorial = VtTutorialManager::Running()) {
        const auto* cell = dynamic_cast<const VtUILayoutInventorySlot*>(drawItem);
        if (tutorial->Lock_UI_Open || (cell && !cell->isShowIndicator)) return;
    }
    const SlotData* slot = item->GetDrawData<SlotData>();
    const Stack stack = slot ? slot->Item() : nullptr;
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo();
    const CDUser* me = CDUser::Mine();
    if (!stack || stack->IsEmpty || !stack->ItemData() || !info || !me) return;

    InitEditPanels();
    // The edit works on either an item or an object here, so the object loses the focus when the
    // item gets it.
    FocusedItemClientKey = stack->Item_ClientKey;
    FocusedFieldObjectClientKey = 0;
    const bool isSkin = stack->ItemData()->PlaceType == Type_ItemPlaceType::SKINTYPE;
    // Runs when the info window calls back. OnEdit_InvenToFieldObject refuses the place type of
    // skins, so they go to VtFieldSkinManager.
    const auto use = [this, isSkin](int64_t key) {
        if (!isSkin)
            OnEdit_InvenToFieldObjectStart(key);
        else if (VtFieldSkinManager::instance)
            VtFieldSkinManager::instance->OnEdit_InvenToSkinSlot(key);
    };
    info->ShowItemInfo(stack, {this, [this](int64_t key) { Call_Inven_Popup_Sell(key); }}, {this, use}, false,
                       !IsUseDecoPanelty(), me->HaveEditAuthority());
}
