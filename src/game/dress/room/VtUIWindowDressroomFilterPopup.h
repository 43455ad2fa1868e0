// Lets the player put together a filter for clothes. The details of buffs appear once a category of buffs is chosen,
// and the ways to sort the list appear once a detail is chosen.
#pragma once

#include "game/dress/room/VtDressroomFlagFilterInfo.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIWindowFilterPopup.h"

class VtUIWindowDressroomFilterPopup final : public VtUIWindowFilterPopup<eDressroomFilterFlag> {
    CLASS_TYPE(VtUIWindowDressroomFilterPopup)

public:
    // Selects an option instead of the one that was selected in its group.
    void SelectFilter(int filterValue) override;
    void ResetFilter() override { SetSelectedFilterValue(eDressroomFilterFlag::Default); }
    int GetResetMaskOption(int filterValue) override;
    void OnChangedFilter() override;

    eDressroomFilterFlag SelectedFilterValue() const { return eDressroomFilterFlag(_selectedFilterValue); }
    void SetSelectedFilterValue(eDressroomFilterFlag value);

    // Set by the layout: the notes shown in place of the detail options and order options while none are offered.
    Ref<Node> m_NoDetails, m_NoOrders;

private:
    void UpdateDetailOptions();
    void UpdateOrderOptions();
    // Shows those options of a group that are offered, and hides the others.
    void ShowOptions(eDressroomFilterFlag group, eDressroomFilterFlag offered);
    void ApplyFilter() const override;
};

// One option of the popup.
class VtUIDressroomFilterHandler final : public VtUIFilterHandler {
    CLASS_TYPE(VtUIDressroomFilterHandler)

public:
    int FilterValue() const { return int(dressroomFilterOption); }
    void OnSelectFilter();

    eDressroomFilterFlag dressroomFilterOption = eDressroomFilterFlag::None;
};
