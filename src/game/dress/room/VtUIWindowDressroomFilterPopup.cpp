/*
 * Keeps the player's filter as one set of bits, in which each group of options has its own bits
 * and a fully set group means no particular choice. A click on an option goes to SelectFilter,
 * which replaces the bits of that option's group. OnChangedFilter then corrects the dependent
 * groups, since buff details depend on the category and the order depends on the detail.
 * ApplyFilter hands the corrected set to the callback.
 */
#include "game/dress/room/VtUIWindowDressroomFilterPopup.h"

#include "engine/asset/Fields.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDressroomFilterPopup, VtUIWindowFilterPopupBase, FIELD(m_NoDetails), FIELD(m_NoOrders))
DESCRIBE(VtUIDressroomFilterHandler, VtUIFilterHandler, FIELD(dressroomFilterOption))
HANDLERS(VtUIDressroomFilterHandler, HANDLER(OnSelectFilter))

namespace {

using Flag = eDressroomFilterFlag;
using enum eDressroomFilterFlag;

// True if `set` has every bit of `flags`. Holding a group's Default value therefore means that the
// whole group is selected, and None is held by every set.
bool Holds(Flag set, Flag flags) { return (set | flags) == set; }

Flag GetAllContainDetailBuff(Flag selected) {
    static constexpr std::pair<Flag, Flag> detailsOf[] = {
        {Buff_Farming, DetailBuff_Exp | DetailBuff_Time | DetailBuff_Amount},
        {Buff_Crafting, DetailBuff_Exp | DetailBuff_Time | DetailBuff_Amount | DetailBuff_Price},
        {Buff_Quest, DetailBuff_Exp | DetailBuff_Gold},
        {Buff_Request, DetailBuff_Exp | DetailBuff_Gold},
        {Buff_RareItem, DetailBuff_Amount | DetailBuff_Rate}};
    Flag offered = None;
    for (const auto& [category, details] : detailsOf)
        if (Holds(selected, category)) offered = offered | details;
    return offered;
}

}  // namespace

void VtUIWindowDressroomFilterPopup::SelectFilter(int filterValue) {
    // Only bits outside the option's group survive. If the group is 0011, the selection 0110 and
    // the option 0001, the mask keeps 0100 and the result is 0101.
    SetSelectedFilterValue(Flag(filterValue | (_selectedFilterValue & GetResetMaskOption(filterValue))));
}

int VtUIWindowDressroomFilterPopup::GetResetMaskOption(int filterValue) {
    int mask = 0;
    for (const Flag group : {Gender_Default, Parts_Default, Buff_Default, DetailBuff_Default, MoreDetailBuff_Default})
        if (filterValue & int(group)) mask |= ~int(group);
    return mask;
}

void VtUIWindowDressroomFilterPopup::SetSelectedFilterValue(Flag value) {
    _selectedFilterValue = int(value);
    OnChangedFilter();
}

void VtUIWindowDressroomFilterPopup::OnChangedFilter() {
    if (_filterHandlers.empty()) return;
    // The details come first because the order options depend on them. Both may change the
    // selection, so the event and the highlights have to follow.
    UpdateDetailOptions();
    UpdateOrderOptions();
    EventExecuteUpdateInfo();
    // Inverting the mask leaves just the bits of the option's own group, so an option is
    // highlighted only if it is that group's exact selection.
    for (const Ref<VtUIFilterHandler>& handler : _filterHandlers)
        if (auto* option = dynamic_cast<VtUIDressroomFilterHandler*>(handler.Get()))
            option->ChangeActiveObject((_selectedFilterValue & ~GetResetMaskOption(option->FilterValue())) ==
                                       option->FilterValue());
}

void VtUIWindowDressroomFilterPopup::UpdateDetailOptions() {
    const Flag selected = SelectedFilterValue();
    const bool hasCategory = selected != None && !Holds(selected, Buff_Default) && !Holds(selected, Buff_None);
    const Flag offered = hasCategory ? GetAllContainDetailBuff(selected) : None;
    ShowOptions(DetailBuff_Default, offered);
    VtUtil::SetActive(m_NoDetails.Get(), !hasCategory);
    // A detail that the new category doesn't offer falls back to the whole group. After a change
    // from Buff_Farming to Buff_Quest, DetailBuff_Time is no longer offered, so DetailBuff_Default
    // replaces it and the order is reset too.
    if (!hasCategory)
        _selectedFilterValue |= int(DetailBuff_Default);
    else if (!Holds(offered, Flag(_selectedFilterValue & int(DetailBuff_Default))))  // the chosen effect isn't offered
        _selectedFilterValue |= int(DetailBuff_Default | MoreDetailBuff_Default);
}

void VtUIWindowDressroomFilterPopup::UpdateOrderOptions() {
    const bool hasDetail =
        !Holds(SelectedFilterValue(), DetailBuff_Default) && !Holds(SelectedFilterValue(), Buff_None);
    ShowOptions(MoreDetailBuff_Default, hasDetail ? MoreDetailBuff_Default : None);
    VtUtil::SetActive(m_NoOrders.Get(), !hasDetail);
    // An order has no meaning without a detail, so it returns to the whole group. With a detail,
    // the group can't stay whole, and one order is picked.
    if (!hasDetail)
        _selectedFilterValue |= int(MoreDetailBuff_Default);
    else if (Holds(SelectedFilterValue(), MoreDetailBuff_Default))
        _selectedFilterValue &= ~int(MoreDetailBuff_BuffDown | MoreDetailBuff_Date);  // leaves MoreDetailBuff_BuffUp
}

// Shows the offered options of a group. If there are any, also shows the option for the whole group.
void VtUIWindowDressroomFilterPopup::ShowOptions(Flag group, Flag offered) {
    for (const Ref<VtUIFilterHandler>& handler : _filterHandlers) {
        const auto* option = dynamic_cast<VtUIDressroomFilterHandler*>(handler.Get());
        const Flag value = option ? option->dressroomFilterOption : None;
        if (value != None && Holds(group, value))
            VtUtil::SetActive(option, value == group ? offered != None : Holds(offered, value));
    }
}

void VtUIWindowDressroomFilterPopup::ApplyFilter() const {
    // Calls a local copy, so the callback stays alive even if it replaces the member while it
    // runs.
    if (const CallbackOnFilter callback = _callbackOnFilter) callback(VtDressroomFlagFilterInfo(SelectedFilterValue()));
}

void VtUIDressroomFilterHandler::OnSelectFilter() {
    using Popup = VtUIWindowDressroomFilterPopup;
    if (Popup* popup = VtUIWindowOf<Popup>(eVtWindowType::Popup_Dressroom_Filter)) popup->SelectFilter(FilterValue());
}
