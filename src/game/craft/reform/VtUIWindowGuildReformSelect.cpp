/*
 * Lets the player pick furniture for the guild's reform bench and passes the choice to the reform
 * window. The entries live in CDCraftingDetail, which is rebuilt for the bench's item id each time
 * the window is asked to show. Filter and search both start from that full list, so a new one
 * replaces the last instead of narrowing it further. A click in a cell arrives at
 * SetSelectedReformSlot, which marks the guild flow and opens the reform window.
 */
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetail.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/reform/CDReformMake.h"
#include "game/craft/reform/VtUILayoutReformDetailSlot.h"
#include "game/craft/reform/VtUIWindowGuildReformFilterPopup.h"
#include "game/craft/reform/VtUIWindowReformMake.h"
#include "game/items/SortByDecoPoint.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGuildReformSelect, VtUIWindowItemSelectBase)
HANDLERS(VtUIWindowGuildReformSelect, HANDLER(OnClick_Filter), HANDLER(OnClick_Search))

namespace {

// The highest grade that the guild's level allows; if that level is unknown, the highest that any level allows.
int32_t GetMaxReformGrade() {
    if (const Row<DBC_GuildLevelTable> level = DBC_GuildLevelTable::GetData(CDReformDetailSlot::GetGuildLevel(), false))
        return level->Reform;
    // Starting at 1 keeps grade 1 selectable even if no row allows a higher one.
    int32_t highest = 1;
    for (const Row<DBC_GuildLevelTable> level : DBC_GuildLevelTable::GetAll())
        highest = std::max(highest, level->Reform);
    return highest;
}

// The matching entries, in the order of the list.
VtUIWindowGuildReformSelect::Entries FindEntries(const auto& matches) {
    VtUIWindowGuildReformSelect::Entries found;
    // Entries without item data are left out before the test runs, so a test can rely on the item.
    for (const auto& entry : CDCraftingDetail::Get()->ReformDetailSlotList)
        if (const Row<DBC_ItemData> item = entry->GetItem(); item && matches(*entry, *item)) found.push_back(entry);
    return found;
}

}  // namespace

void VtUIWindowGuildReformSelect::ShowReformSelectWindow(int32_t craftItemId,
                                                         std::shared_ptr<CDFieldObject> craftingObject) {
    // The id must be set before ShowItemSelect, which builds the list from it.
    CraftingObjectItemId = craftItemId;
    CraftingObjectContext = std::move(craftingObject);
    ShowItemSelect();
}

void VtUIWindowGuildReformSelect::ShowItemSelect() {
    CDCraftingDetail& detail = *CDCraftingDetail::Get();
    detail.UpdateCraftingDetailList(Ref_CraftType::REFORM, CraftingObjectItemId);
    // With nothing to reform, the window isn't opened.
    if (!detail.ReformDetailSlotList.empty()) ShowWindow();
}

void VtUIWindowGuildReformSelect::ReturnFrom(const std::vector<eVtUIMode>& modes) {
    const VtUIBatch batch("BackToGuildReformSelect");
    VtUIMode::EndList(VtUIMode::none, modes);
    // ShowItemSelect builds the entries anew, so the list reflects the bag after a reform. It uses
    // the CraftingObjectItemId from the last opening.
    if (VtUIWindowGuildReformSelect* selection = VtUIMode::WindowGuildReformSelect()) selection->ShowItemSelect();
}

void VtUIWindowGuildReformSelect::UpdateLayoutScroll(bool isSaveScrollPos) {
    // The full list is shown again, so the text for a filter or search no longer applies.
    narrowedTo.clear();
    UpdateLayoutScrollDataList(CDCraftingDetail::Get()->ReformDetailSlotList, isSaveScrollPos);
}

void VtUIWindowGuildReformSelect::UpdateLayoutScrollDataList(const Entries& list, bool isSaveScrollPos) {
    FillList<VtUILayoutGuildReformSlot::ItemSlotData>(itemLayout.Get(), isSaveScrollPos, list);
    ShowNotes(list.empty());
    EventExecuteUpdateInfo();
}

void VtUIWindowGuildReformSelect::SetSelectedReformSlot(std::shared_ptr<CDReformDetailSlot> entry) {
    SelectedReformSlot = std::move(entry);
    OnSelectItem();
}

void VtUIWindowGuildReformSelect::OnSelectItem() {
    // Must be set before the reform window opens, because that window checks the flag to find its
    // list and its workbench item.
    CDReformMake::Get()->IsGuildReformMake = true;
    if (VtUIWindowReformMake* make = VtUIMode::WindowReformMake())
        make->SetCraftingMakeWindow(SelectedReformSlot, CraftingObjectContext);
}

void VtUIWindowGuildReformSelect::OnGuildReformFilter(const VtReformFlagFilterInfo& filter) {
    using enum eInventoryFilterFlag;
    // The Default flag counts as no choice, just like None.
    const bool hasFlags = filter.FlagFilterValue != None && !filter.IsHaveFilter(Default);
    // A grade below 1 means any grade. With no flags either, there is nothing to filter, and the
    // whole list returns in its own order.
    if (!hasFlags && filter.ReformGrade < 1) return UpdateLayoutScroll(false);
    Entries entries = FindEntries([&](const CDReformDetailSlot& entry, const DBC_ItemData& item) {
        // Both conditions must hold, and one that isn't set lets everything pass. Grade 2 without
        // flags keeps each entry whose reform leads to grade 2, whatever its item.
        return (filter.ReformGrade < 1 || entry.dbcReformData->ReformGrade == filter.ReformGrade) &&
               (!hasFlags || filter.IsMatchFilterInGameData(item));
    });
    SortByDecoPoint(entries, filter, [](const auto& entry) { return entry->GetItem(); });
    narrowedTo = VtString::Get(Ref_UIString::Title_Inventory_Filter);
    UpdateLayoutScrollDataList(entries, false);
}

void VtUIWindowGuildReformSelect::OnGuildReformSearch(const std::string& keyword) {
    // The trimmed keyword keeps its case in narrowedTo, and only the comparison uses lower case. "
    // Oak " is kept as "Oak" and finds "Big oak chair". A blank keyword matches every name.
    narrowedTo = VtUtil::Trim(keyword);
    const std::string wanted = VtUtil::ToLower(narrowedTo);
    UpdateLayoutScrollDataList(FindEntries([&](const CDReformDetailSlot&, const DBC_ItemData& item) {
                                   return VtUtil::ToLower(item.GetName()).find(wanted) != std::string::npos;
                               }),
                               false);
}

void VtUIWindowGuildReformSelect::OnHideAfter() {
    VtUIWindowItemSelect::OnHideAfter();
    // Releases this window's hold on the workbench and the entry. CraftingObjectItemId stays,
    // since ReturnFrom and the reform window's GetWorkbenchItem depend on it.
    CraftingObjectContext.reset();
    SelectedReformSlot.reset();
}

void VtUIWindowGuildReformSelect::OnClick_Filter() {
    if (auto* popup = VtUIWindowOf<VtUIWindowGuildReformFilterPopup>(eVtWindowType::Popup_Guild_Reform_Filter).Get())
        popup->ShowGuildReformFilterPopup({this, &VtUIWindowGuildReformSelect::OnGuildReformFilter},
                                          GetMaxReformGrade());
}

void VtUIWindowGuildReformSelect::OnClick_Search() {
    if (auto* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search).Get())
        popup->ShowSearchPopup({this, &VtUIWindowGuildReformSelect::OnGuildReformSearch});
}
