#include "game/items/VtUIWindowInventory.h"

#include "core/settings/Constants.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/skeleton/SkeletonData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/hud/VtUtilShortcut.h"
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
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/layout/VtUILayoutRect.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowInventory, VtUIWindow, FIELD(m_InventoryExtendButton), FIELD(InventoryLayout),
         FIELD(m_widgetInventoryFilter), FIELD(m_NothingNote), FIELD(m_SearchNote), FIELD(m_SearchWord))
HANDLERS(VtUIWindowInventory, HANDLER(OnButton_ShowExtendWindow), HANDLER(OnButton_ItemSearch),
         HANDLER(OnButton_ItemFilter), HANDLER(OnButton_ShowAll))

namespace {

using Stack = std::shared_ptr<CDInventoryStackItem>;
using SlotData = VtUILayoutInventorySlot::ItemSlotData;

CDInventory* FindInventory() {
    const CDUser* player = CDUser::Mine();
    return player ? player->Inventory.get() : nullptr;
}

// Keeps the stacks whose item passes a test, which runs once for each item.
template <class Test>
void KeepItems(std::vector<Stack>& stacks, Test passes) {
    std::unordered_map<Row<DBC_ItemData>, bool> verdicts{{nullptr, false}};
    std::erase_if(stacks, [&](const Stack& stack) {
        const auto [verdict, isNew] = verdicts.try_emplace(stack->ItemData());
        if (isNew) verdict->second = passes(*verdict->first);
        return !verdict->second;
    });
}

}  // namespace

void VtUIWindowInventory::OpenInventory() {
    ForgetSearch();
    IsKeepScrollAfterShow = false;
    m_AtferShowTabType = Type_InvenTapType::Max;
    VtUtil::SetActive(m_widgetInventoryFilter.Get(), false);
    VtUIMode::Begin(eVtUIMode::Inventory, VtUIMode::useWindowTask);
}

void VtUIWindowInventory::FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option) {
    FocusIndicatorByItemID(List<int32_t>{itemID}, option);
}

void VtUIWindowInventory::FocusIndicatorByItemID(const List<int32_t>& itemIDs, eVtIndicatorOption option) {
    FocusItemIDList = itemIDs;
    FocusItemType.reset();
    FocusIndicatorOption = option;
}

void VtUIWindowInventory::FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option) {
    FocusItemIDList.clear();
    FocusItemType = itemType;
    FocusIndicatorOption = option;
}

void VtUIWindowInventory::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!FirstOpen) OpenProcess();
}

// The first time, making the cells would hold up the animation.
void VtUIWindowInventory::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (std::exchange(FirstOpen, false)) OpenProcess();
}

void VtUIWindowInventory::OpenProcess() {
    m_CurrentItemTab = m_AtferShowTabType;
    ShowTab();
    if (const CDInventory* inventory = FindInventory())
        CDPopupExtend::Get()->SetInventoryExtendContext(inventory->InventorySlotExpandID());
    UpdateSlotInfo(IsKeepScrollAfterShow);
    SetExtendButtonEnable();
}

void VtUIWindowInventory::ShowTab() {
    for (const VtUIInventoryTabHandler* tab : GetNode().GetAllBelow<VtUIInventoryTabHandler>())
        if (Toggle* toggle = tab->Get<Toggle>()) toggle->Set(tab->m_TabType == m_CurrentItemTab, false);
    VtUtil::SetActive(m_widgetInventoryFilter.Get(), m_CurrentItemTab == Type_InvenTapType::PLACETAP);
}

void VtUIWindowInventory::SetExtendButtonEnable() {
    const CDInventory* inventory = FindInventory();
    VtUtil::SetEnable(m_InventoryExtendButton.Get(),
                      inventory && VtNetGameData::Get().IsNextInventoryExpandData(inventory->InventorySlotExpandID()));
}

void VtUIWindowInventory::UpdateInventoryTabByType(Type_InvenTapType TabType) {
    if (TabType == m_CurrentItemTab) return;
    if (!Constants::IsStartTutorial && CurUIState() == UIState::Show) {
        m_CurrentItemTab = TabType;
        ForgetSearch();
        UpdateSlotInfo(false);
    }
    ShowTab();  // takes back a tap that was ignored
}

void VtUIWindowInventory::UpdateSlotInfo(bool IsKeepScroll) {
    UpdateLayoutScroll(Narrow(GetTabStacks()), IsKeepScroll);
}

VtUIWindowInventory::Stacks VtUIWindowInventory::GetTabStacks() const {
    CDInventory* inventory = FindInventory();
    return inventory ? inventory->UpdateInventoryByITemType(m_CurrentItemTab) : Stacks();
}

void VtUIWindowInventory::UpdateLayoutScroll(const Stacks& stacks, bool keepScroll) {
    if (const CDInventory* inventory = FindInventory(); inventory && InventoryLayout) {
        std::vector<VtUILayout::Data> slots;
        slots.reserve(stacks.size() + size_t(inventory->RemainInventorySlotCount));
        for (const Stack& stack : stacks) slots.push_back(std::make_shared<SlotData>(stack, InvenType::Main_Inven));
        for (int32_t i = 0; i < inventory->RemainInventorySlotCount; ++i)
            slots.push_back(std::make_shared<SlotData>(InvenType::Main_Inven));
        LayoutItemList = InventoryLayout->AutoSettingLayoutArray(keepScroll, int(slots.size()), &slots);
        UpdateIndicators();
    }
    VtUtil::SetActive(m_NothingNote.Get(), stacks.empty());
    VtUtil::SetActive(m_SearchNote.Get(), !LastSearchKeyword.empty() || LastFilterInfo);
    VtUtil::SetLabelText(m_SearchWord.Get(), LastSearchKeyword.empty()
                                                 ? VtString::Get(Ref_UIString::Title_Inventory_Filter)
                                                 : LastSearchKeyword);
    EventExecuteUpdateInfo();
}

void VtUIWindowInventory::UpdateIndicators() {
    if (FocusItemIDList.empty() && !FocusItemType) return;
    std::vector<const VtUILayoutItem*> matches;
    for (const VtUILayout::Item& item : LayoutItemList) {
        SlotData* data = item->GetDrawData<SlotData>();
        if (!data) continue;
        const Row<DBC_ItemData> row = data->ItemData();
        const bool isMatch =
            row && (FocusItemType ? row->ItemType == *FocusItemType : FocusItemIDList.Contains(row->ItemId));
        data->IndicatorOption = isMatch ? FocusIndicatorOption : eVtIndicatorOption::None;
        if (isMatch) matches.push_back(item.get());
    }
    for (VtUILayoutInventorySlot* slot : InventoryLayout->FindDrawItems<VtUILayoutInventorySlot>(true, true))
        slot->UpdateIndicator();
    ScrollToMatches(InventoryLayout.Get(), matches);
}

void VtUIWindowInventory::OnButton_ShowExtendWindow() {
    if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend()) popup->ShowInventoryExtendWindow();
}

void VtUIWindowInventory::OnButton_ItemSearch() {
    if (auto* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search).Get())
        popup->ShowSearchPopup({this, &VtUIWindowInventory::OnInventoryItemSearch});
}

void VtUIWindowInventory::OnInventoryItemSearch(const std::string& searchKeyword) {
    ForgetSearch();
    LastSearchKeyword = VtUtil::Trim(searchKeyword);
    UpdateSlotInfo(false);
}

void VtUIWindowInventory::OnButton_ItemFilter() {
    using Apply = Callback<const VtFlagFilterInfo<eInventoryFilterFlag>&>;
    if (auto* popup = VtUIWindowOf<VtUIWindowInventoryFilterPopup>(eVtWindowType::Popup_Inventory_Filter).Get())
        popup->ShowFilterPopup(Apply(this, &VtUIWindowInventory::OnInventoryItemFilter));
}

void VtUIWindowInventory::OnInventoryItemFilter(const VtFlagFilterInfo<eInventoryFilterFlag>& filter) {
    ForgetSearch();
    LastFilterInfo = std::make_shared<VtInventoryFlagFilterInfo>(filter.FlagFilterValue);
    UpdateSlotInfo(false);
}

void VtUIWindowInventory::OnButton_ShowAll() {
    if (LastSearchKeyword.empty() && !LastFilterInfo) return;
    ForgetSearch();
    UpdateSlotInfo(false);
}

void VtUIWindowInventory::ForgetSearch() {
    LastSearchKeyword.clear();
    LastFilterInfo.reset();
}

VtUIWindowInventory::Stacks VtUIWindowInventory::Narrow(Stacks stacks) const {
    using enum eInventoryFilterFlag;
    if (!LastSearchKeyword.empty())
        KeepItems(stacks, [&](const DBC_ItemData& item) {
            return VtUtil::IsContainStringIgnoreCase(item.GetName(), LastSearchKeyword);
        });
    if (!LastFilterInfo) return stacks;
    const VtFlagFilterInfo<eInventoryFilterFlag>& filter = *LastFilterInfo;
    if (filter.FlagFilterValue != None && !filter.IsHaveFilter(PlaceType_Default | SpecialObject_Default))
        KeepItems(stacks, [&](const DBC_ItemData& item) { return filter.IsMatchFilterInGameData(item); });
    SortByDecoPoint(stacks, filter, [](const Stack& stack) { return stack->ItemData(); });
    return stacks;
}

void VtUIWindowInventory::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    FocusItemIDList.clear();
    FocusItemType.reset();
    m_AtferShowTabType = m_CurrentItemTab;
    IsKeepScrollAfterShow = true;
}

void VtUIWindowInventory::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (VtUtil::IsExistModeNow({eVtUIMode::Inventory})) return;
    ForgetSearch();
    LayoutItemList.clear();
    if (InventoryLayout) InventoryLayout->ClearLayout();
    if (CDInventory* inventory = FindInventory()) inventory->AllResetInvenItemNewMark();
}
