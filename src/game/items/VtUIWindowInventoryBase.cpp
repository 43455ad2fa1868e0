/*
 * Shows one tab of an inventory as a grid and keeps it in step with the chosen tab and the search
 * or filter. Changes to these end in UpdateSlotInfo, which fetches the tab's stacks, narrows them
 * and has UpdateLayoutScroll turn them into cells. An opening takes its tab from
 * m_AtferShowTabType, which is set before the window shows and is copied by OpenProcess. Hiding
 * the window saves the tab there for the next time.
 */
#include "game/items/VtUIWindowInventoryBase.h"

#include "core/settings/Constants.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/items/CDInventory.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/CDPopupExtend.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/items/SortByDecoPoint.h"
#include "game/items/VtUIInventoryTabHandler.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowInventoryBase, VtUIWindow, FIELD(m_InventoryExtendButton), FIELD(InventoryLayout),
         FIELD(m_widgetInventoryFilter), FIELD(m_NothingNote), FIELD(m_NotFoundNote), FIELD(m_SearchNote),
         FIELD(m_SearchWord))
HANDLERS(VtUIWindowInventoryBase, HANDLER(OnButton_ShowExtendWindow), HANDLER(OnButton_ItemSearch),
         HANDLER(OnButton_ItemFilter), HANDLER(OnButton_ShowAll))

namespace {

using Stack = std::shared_ptr<CDInventoryStackItem>;
using SlotData = VtUILayoutInventorySlot::ItemSlotData;

// Removes the stacks whose item fails a test. The test runs only once for each item.
template <class Test>
void KeepItems(std::vector<Stack>& stacks, Test passes) {
    // The entry for null rejects stacks without an item row, so the test never gets a null row to
    // dereference.
    std::unordered_map<Row<DBC_ItemData>, bool> verdicts{{nullptr, false}};
    std::erase_if(stacks, [&](const Stack& stack) {
        // try_emplace adds a new item with the verdict false, and the test then overwrites it.
        // Three stacks of one item cost one test and two lookups.
        const auto [verdict, isNew] = verdicts.try_emplace(stack->ItemData());
        if (isNew) verdict->second = passes(*verdict->first);
        return !verdict->second;
    });
}

}  // namespace

void VtUIWindowInventoryBase::OpenOnFirstTab() {
    ForgetSearch();
    IsKeepScrollAfterShow = false;
    // Sets only the tab for the coming opening. OpenProcess makes it the current tab once the
    // window shows.
    m_AtferShowTabType = firstTab;
    VtUtil::SetActive(m_widgetInventoryFilter.Get(), firstTab == Type_InvenTapType::PLACETAP);
    VtUIMode::Begin(mode, VtUIMode::useWindowTask);
}

void VtUIWindowInventoryBase::ShowFirstTab() {
    ForgetSearch();
    // No OpenProcess follows here, so the current tab is set directly, together with the tab for
    // the next opening.
    m_CurrentItemTab = m_AtferShowTabType = firstTab;
    ShowTab();
    UpdateSlotInfo(false);
}

void VtUIWindowInventoryBase::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // During the first opening FirstOpen is still true, and OnShowActionFinish fills the window
    // instead. Later openings fill it here.
    if (!FirstOpen) OpenProcess();
}

// Fills the window only after its first opening animation, which would otherwise stutter.
void VtUIWindowInventoryBase::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // The exchange clears the flag while reading it, so the end of a later animation doesn't fill
    // the window a second time.
    if (std::exchange(FirstOpen, false)) OpenProcess();
}

void VtUIWindowInventoryBase::OpenProcess() {
    // Must come first, since both ShowTab and UpdateSlotInfo read the current tab.
    m_CurrentItemTab = m_AtferShowTabType;
    ShowTab();
    if (const CDUser* me = CDUser::Mine())
        CDPopupExtend::Get()->SetInventoryExtendContext(me->Inventory->InventorySlotExpandID());
    UpdateSlotInfo(IsKeepScrollAfterShow);
    SetExtendButtonEnable();
}

void VtUIWindowInventoryBase::ShowTab() {
    // The toggles are set from m_CurrentItemTab, which is the only record of the chosen tab. This
    // also undoes a tap that the window didn't accept.
    for (const VtUIInventoryTabHandler* tab : GetNode().GetAllBelow<VtUIInventoryTabHandler>())
        if (Toggle* toggle = tab->Get<Toggle>()) toggle->Set(tab->m_TabType == m_CurrentItemTab, false);
    VtUtil::SetActive(m_widgetInventoryFilter.Get(), m_CurrentItemTab == Type_InvenTapType::PLACETAP);
}

void VtUIWindowInventoryBase::SetExtendButtonEnable() {
    const CDUser* me = CDUser::Mine();
    // The button depends on the player's own inventory and not on GetInventory, because it extends
    // the bag in derived windows too.
    VtUtil::SetEnable(m_InventoryExtendButton.Get(),
                      me && VtNetGameData::Get().IsNextInventoryExpandData(me->Inventory->InventorySlotExpandID()));
}

void VtUIWindowInventoryBase::UpdateInventoryTabByType(Type_InvenTapType TabType) {
    // Choosing the current tab again keeps its search and its scroll position.
    if (TabType == m_CurrentItemTab) return;
    if (!Constants::IsStartTutorial && CurUIState() == UIState::Show) {
        m_CurrentItemTab = TabType;
        // A search or filter belongs to one tab. It must be dropped before UpdateSlotInfo, which
        // would otherwise apply it to the new tab.
        ForgetSearch();
        UpdateSlotInfo(false);
    }
    ShowTab();  // switches the toggles back if the tab can't be changed now
}

void VtUIWindowInventoryBase::UpdateSlotInfo(bool IsKeepScroll) {
    UpdateLayoutScroll(Narrow(GetTabStacks()), IsKeepScroll);
}

VtUIWindowInventoryBase::Stacks VtUIWindowInventoryBase::GetTabStacks() const {
    CDInventory* inventory = GetInventory();
    // Without an inventory the list is empty, and UpdateLayoutScroll then still updates the notes.
    return inventory ? inventory->UpdateInventoryByITemType(m_CurrentItemTab) : Stacks();
}

void VtUIWindowInventoryBase::UpdateLayoutScroll(const Stacks& stacks, bool keepScroll) {
    if (GetInventory() && InventoryLayout) {
        std::vector<VtUILayout::Data> slots;
        const int32_t freeSlots = CountFreeSlots();
        // The grid gets one cell for each stack and then the free ones: 12 stacks and 8 free slots
        // make 20 cells.
        slots.reserve(stacks.size() + size_t(freeSlots));
        for (const Stack& stack : stacks) slots.push_back(std::make_shared<SlotData>(stack, InvenType::Main_Inven));
        for (int32_t i = 0; i < freeSlots; ++i) slots.push_back(std::make_shared<SlotData>(InvenType::Main_Inven));
        LayoutItemList = InventoryLayout->AutoSettingLayoutArray(keepScroll, int(slots.size()), &slots);
        // Called only after LayoutItemList holds the new cells, because an override may go through
        // them, as the bag's does.
        OnListed();
    }
    const bool isNarrowed = !LastSearchKeyword.empty() || LastFilterInfo;
    // A search without results shows m_NotFoundNote. If the layout has no such note, isNotFound is
    // false and m_NothingNote appears instead, so at most one of the two is visible.
    const bool isNotFound = stacks.empty() && isNarrowed && m_NotFoundNote;
    VtUtil::SetActive(m_NotFoundNote.Get(), isNotFound);
    VtUtil::SetActive(m_NothingNote.Get(), stacks.empty() && !isNotFound);
    VtUtil::SetActive(m_SearchNote.Get(), isNarrowed);
    // A filter has no keyword, so the label shows a fixed title for it.
    VtUtil::SetLabelText(m_SearchWord.Get(), LastSearchKeyword.empty()
                                                 ? VtString::Get(Ref_UIString::Title_Inventory_Filter)
                                                 : LastSearchKeyword);
    EventExecuteUpdateInfo();
}

void VtUIWindowInventoryBase::OnButton_ShowExtendWindow() {
    if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend()) popup->ShowInventoryExtendWindow();
}

void VtUIWindowInventoryBase::OnButton_ItemSearch() {
    if (auto* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search).Get())
        popup->ShowSearchPopup({this, &VtUIWindowInventoryBase::OnInventoryItemSearch});
}

void VtUIWindowInventoryBase::OnInventoryItemSearch(const std::string& searchKeyword) {
    // Drops an active filter as well, which keeps a search and a filter from being set together. A
    // keyword of blanks is trimmed to an empty one and lists the whole tab.
    ForgetSearch();
    LastSearchKeyword = VtUtil::Trim(searchKeyword);
    UpdateSlotInfo(false);
}

void VtUIWindowInventoryBase::OnButton_ItemFilter() {
    using Apply = Callback<const VtFlagFilterInfo<eInventoryFilterFlag>&>;
    if (auto* popup = VtUIWindowOf<VtUIWindowInventoryFilterPopup>(eVtWindowType::Popup_Inventory_Filter).Get())
        popup->ShowFilterPopup(Apply(this, &VtUIWindowInventoryBase::OnInventoryItemFilter));
}

void VtUIWindowInventoryBase::OnInventoryItemFilter(const VtFlagFilterInfo<eInventoryFilterFlag>& filter) {
    ForgetSearch();
    // Default stands for no filter. Storing it would make the window count as narrowed and show
    // the search note.
    if (filter.FlagFilterValue != eInventoryFilterFlag::Default)
        LastFilterInfo = std::make_shared<VtInventoryFlagFilterInfo>(filter.FlagFilterValue);
    UpdateSlotInfo(false);
}

void VtUIWindowInventoryBase::OnButton_ShowAll() {
    // The list is already complete in this case, and a rebuild would only lose the scroll
    // position.
    if (LastSearchKeyword.empty() && !LastFilterInfo) return;
    ForgetSearch();
    UpdateSlotInfo(false);
}

void VtUIWindowInventoryBase::ForgetSearch() {
    LastSearchKeyword.clear();
    LastFilterInfo.reset();
}

VtUIWindowInventoryBase::Stacks VtUIWindowInventoryBase::Narrow(Stacks stacks) const {
    using enum eInventoryFilterFlag;
    if (!LastSearchKeyword.empty())
        KeepItems(stacks, [&](const DBC_ItemData& item) {
            return VtUtil::IsContainStringIgnoreCase(item.GetName(), LastSearchKeyword);
        });
    if (!LastFilterInfo) return stacks;
    const VtFlagFilterInfo<eInventoryFilterFlag>& filter = *LastFilterInfo;
    if (filter.FlagFilterValue != None && !filter.IsHaveFilter(PlaceType_Default | SpecialObject_Default))
        KeepItems(stacks, [&](const DBC_ItemData& item) { return filter.IsMatchFilterInGameData(item); });
    // Stands outside the condition above because the same filter also carries the choice of order,
    // which applies even when no item is removed.
    SortByDecoPoint(stacks, filter, [](const Stack& stack) { return stack->ItemData(); });
    return stacks;
}

void VtUIWindowInventoryBase::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Together with the next line, this brings the window back as the player left it.
    // OpenOnFirstTab overwrites both values for a fresh start.
    m_AtferShowTabType = m_CurrentItemTab;
    IsKeepScrollAfterShow = true;
}

void VtUIWindowInventoryBase::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // While the window's mode still exists, the search, the cells and the marks for new items
    // survive the hiding. They are dropped only when the mode has ended.
    if (VtUtil::IsExistModeNow({mode})) return;
    ForgetSearch();
    LayoutItemList.clear();
    if (InventoryLayout) InventoryLayout->ClearLayout();
    if (CDInventory* inventory = GetInventory()) inventory->AllResetInvenItemNewMark();
}
