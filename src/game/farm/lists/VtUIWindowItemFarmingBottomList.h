// Lists the items, such as packets of seeds or bait, that can be dragged over plots. Each plot uses up one item.
#pragma once

#include "game/farm/lists/VtUIWindowFarmingDragList.h"

class VtUIWindowItemFarmingBottomList final : public VtUIWindowFarmingDragList {
    CLASS_TYPE(VtUIWindowItemFarmingBottomList)

public:
    // Opens the list for an empty plot. Does nothing for other plots, or while a planting is under way.
    void ShowFarmSelect(VtPlacementObject& placementObject);

private:
    eVtUIMode Mode() const override;
    bool IsOwnPlot(const VtPlacementObject& object) const override;
    bool IsBatchOpen() const override;
    void OnSlotClicked(VtUILayoutFarmingDragSlot& slot) override { slot.ItemClick(); }
    void OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) override;
    bool OnDraggingEnd(const SlotData& row) override;
};
