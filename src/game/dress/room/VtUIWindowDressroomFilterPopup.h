// Lets the player filter and sort clothes. Some options appear only after the player has chosen a category of buffs.
#pragma once

#include "game/dress/room/VtDressroomFlagFilterInfo.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIWindowFilterPopup.h"

class VtUIWindowDressroomFilterPopup final : public VtUIWindowFilterPopup<eDressroomFilterFlag> {
    CLASS_TYPE(VtUIWindowDressroomFilterPopup)

public:
    // Selects an option, and deselects the other options of the same group.
    void SelectFilter(int filterValue) override;
    void ResetFilter() override { SetSelectedFilterValue(eDressroomFilterFlag::Default); }
    int GetResetMaskOption(int filterValue) override;
    void OnChangedFilter() override;

    eDressroomFilterFlag SelectedFilterValue() const { return eDressroomFilterFlag(_selectedFilterValue); }
    void SetSelectedFilterValue(eDressroomFilterFlag value);

    // Set by the layout. These notes are shown while the popup offers no detail options or no order options.
    Ref<Node> m_NoDetails, m_NoOrders;

private:
    void UpdateDetailOptions();
    void UpdateOrderOptions();
    // Shows the offered options of a group, and hides the others.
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
