// The player drags seeds from this list to plots. For a mine, the list shows either products or potions, which the
// player drags to the mine's slots.
#pragma once

#include "game/farm/lists/VtUIWindowFarmingDragList.h"

class VtObjectHandler;
class VtUIString;
enum class Ref_UIString : int32_t;

enum class VtUIWindowFarmingBottomList_eStyle : int32_t { DragPlantOne = 0, DragPlantMulti = 1 };
ENUM_TYPE(VtUIWindowFarmingBottomList_eStyle)

class VtUIWindowFarmingBottomList final : public VtUIWindowFarmingDragList {
    CLASS_TYPE(VtUIWindowFarmingBottomList)

public:
    using eStyle = VtUIWindowFarmingBottomList_eStyle;

    VtUIWindowFarmingBottomList() { PacketSendWaitSeconds = 105; }

    // Opens the list for a tapped object by calling one of the next three functions.
    void ShowFarmSelectList(VtPlacementObject& placementObject);
    // Lists the seeds for an empty plot. Does nothing for other objects, or while a planting is under way.
    void ShowFarmSelect(VtPlacementObject& placementObject);
    void ShowReservedFarmSelect(VtPlacementObject& placementObject);
    // Lists the potions for a crop. False if there are none, or if each crop of the object has already had a potion.
    bool ShowAmpouleSelect(VtPlacementObject& placementObject, const CDFarm& farm);

    // Takes the farm ids of seeds, or the item ids of potions. Their cells are highlighted whenever the list is
    // filled. Closing the list clears the ids.
    void FocusIndicatorByFarmID(int32_t farmId, eVtIndicatorOption option) {
        FocusIndicatorByFarmID(std::vector{farmId}, option);
    }
    void FocusIndicatorByFarmID(std::vector<int32_t> farmIds, eVtIndicatorOption option);
    // Highlights the seeds or potions whose ids FocusIndicatorByFarmID has stored. Only tutorials pass an option.
    void ShowIndicator(const TIndicatorOption* tutorialOption);
    void ClearIndicator(const TIndicatorOption* tutorialOption = nullptr);

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnShowBatchProcessing(const std::string& keyName, const VtUIModeArgs& args) override;
    void OnHideBefore() override;

    // Set by the layout.
    eStyle FarmingStyle = eStyle::DragPlantOne;
    Ref<VtObjectHandler> TempObjHandler;  // shows what will grow from a dragged seed; may be null
    Ref<Node> CloseButton;                // hidden for a mine, because VtUIWindowMineMultiSlot has a close button
    Ref<VtUIString> Hint;                 // what to do with the seeds or the potions

    bool IsShowFarmingData = false;  // whether a mine's list shows products rather than potions

private:
    eVtUIMode Mode() const override;
    bool IsOwnPlot(const VtPlacementObject& object) const override;
    bool IsBatchOpen() const override;
    void OnDraggingStart(const SlotData& row) override;
    void OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) override;
    bool OnDraggingEnd(const SlotData& row) override;
    void SettingIndicator() override { ShowIndicator(nullptr); }

    void ShowSeeds(VtPlacementObject& placementObject);
    void SetTarget(VtPlacementObject& placementObject, Ref_UIString hint);
    bool HasSlots() const;
    bool OnFarming(VtPlacementObject& plot, const DBC_FarmData& seed);
    void OnReserveFarming(VtPlacementObject& object, const SlotData& row);

    Ref<VtPlacementObject> m_placementObject;
    std::vector<int32_t> FocusFarmIDList;
    eVtIndicatorOption FocusIndicatorOption = eVtIndicatorOption::None;
};
