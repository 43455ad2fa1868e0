// Lists the growth potions for the crop of a tapped plot. The player drags a potion over the field, and pours it on
// all touched plots that have the same crop.
#pragma once

#include "game/farm/lists/VtUIWindowFarmingDragList.h"

class VtUIWindowAmpouleBottomList final : public VtUIWindowFarmingDragList {
    CLASS_TYPE(VtUIWindowAmpouleBottomList)

public:
    // Opens the list for a plot. If the player can't use any potion on the plot, closes the list and returns false.
    bool ShowAmpouleSelect(VtPlacementObject& placementObject);
    // Fills the list, and opens the plot's progress window beside it.
    void UpdateLayoutScrollView() override;
    // Called after a request: recounts the potions, and drops the potions that are used up.
    void UpdateAllSlot();
    // Called when a crop has ripened. Closes the list if no other crop can use the listed potions.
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
