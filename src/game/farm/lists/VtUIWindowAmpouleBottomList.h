// Lists the growth potions that work on a tapped plot. A potion that is dragged over the field is poured on every plot
// with the same crop.
#pragma once

#include "game/farm/lists/VtUIWindowFarmingDragList.h"

class VtUIWindowAmpouleBottomList final : public VtUIWindowFarmingDragList {
    CLASS_TYPE(VtUIWindowAmpouleBottomList)

public:
    // Opens the list for a plot. If the player has no potion for the plot, the list closes and the result is false.
    bool ShowAmpouleSelect(VtPlacementObject& placementObject);
    // Fills the list, and opens the plot's progress beside it.
    void UpdateLayoutScrollView() override;
    // Called after a request: recounts the potions, and drops the potions that are used up.
    void UpdateAllSlot();
    // Closes the list when no crop is left that takes one of its potions.
    void OnFarmRipened();

    void OnShowAfter() override;
    void OnHideBefore() override;

    Ref<VtPlacementObject> SelectedPlacementObject;

private:
    eVtUIMode Mode() const override;
    bool IsOwnPlot(const VtPlacementObject& object) const override;
    bool IsBatchOpen() const override;
    void OnSlotClicked(VtUILayoutFarmingDragSlot& slot) override;
    void OnDraggingStart(const SlotData& row) override;
    void OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) override;
    bool OnDraggingEnd(const SlotData& row) override;

    bool Takes(const VtPlacementObject& plot, int32_t potionId) const;
    bool IsOfUse(const SlotData& row) const;
    bool OnUseAmpoule(VtPlacementObject& plot, int32_t potionId);
};
