// The base class of three lists at the bottom of the screen: seeds, growth potions, and items that a plot uses up. The
// player drags a cell of the list over plots. The list closes when the player zooms, or touches anything else on the
// field.
#pragma once

#include "game/farm/lists/VtUILayoutFarmingDragSlot.h"
#include "ui/window/VtUIWindow.h"

class CDFarm;
class DragItem;
class VtFieldDepthChecker;
class VtPlacementObject;
class VtUILayoutScrollView;
enum class eVtInputEvent : int32_t;
enum class eVtRayCastKind : int32_t;
enum class eVtUIMode : int32_t;
enum class Type_FarmType : int32_t;

// Returns how many seconds a drag can be idle before it ends. In the developer mode, returns ownSeconds.
float GetFarmingDragDelay(float ownSeconds);

class VtUIWindowFarmingDragList : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFarmingDragList)

public:
    // Updates the count of an item that a drag uses up, such as a potion.
    void SetSlotCount(int32_t itemId, int32_t count);
    // Updates the item counts from the bag.
    void RecountSlots();
    // Updates the item counts, and shows which seeds have been unlocked.
    void ShowChanges();
    virtual void UpdateLayoutScrollView();

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScroll;
    float PacketSendWaitSeconds = 5;     // a drag ends this long after it last reached a new plot
    float PacketRecvWaitSeconds = 0.5f;  // after a drag, the game waits this long before it sends the request

    // The id of the item to highlight when the list is filled next; 0 for none.
    int32_t FocusItemId = 0;

protected:
    using SlotData = FarmingSlotData;
    using SlotRows = std::vector<std::shared_ptr<SlotData>>;

    virtual eVtUIMode Mode() const = 0;
    // Whether the list stays open when this object is touched.
    virtual bool IsOwnPlot(const VtPlacementObject& object) const = 0;
    virtual bool IsBatchOpen() const = 0;
    virtual void OnSlotClicked(VtUILayoutFarmingDragSlot& slot) {}
    virtual void OnDraggingStart(const SlotData& row) {}
    virtual void OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) = 0;
    // Called when a drag ends. Returns whether the list stays open.
    virtual bool OnDraggingEnd(const SlotData& row) = 0;
    virtual void SettingIndicator();

    // Shows the rows for a plot, and begins the list's UI mode.
    void ShowRows(const VtPlacementObject& plot, SlotRows rows);
    // Calls `take` for all plots that the drag has touched and that react to `kind`. If `take` returns true, plays the
    // effect of `slot`. If `take` ends the drag, skips the remaining plots.
    void Sweep(VtUILayoutDrawItem& slot, eVtRayCastKind kind, const std::function<bool(VtPlacementObject&)>& take);
    // Plants a seed in a plot. If planting fails or no seed is left, ends the drag and the list's UI mode.
    bool Plant(VtPlacementObject& plot, const DBC_FarmData& seed);
    // Ends the current drag, as if the player had lifted the finger.
    void StopDrag();
    void EndMode();
    std::vector<VtUILayoutFarmingDragSlot*> DrawnSlots() const;

    // The bag's potions for the crop of `farm`, sorted by name.
    static SlotRows GetPotionRows(const CDFarm& farm);
    static bool IsPlotOfType(const VtPlacementObject& object, Type_FarmType type);
    // Whether the object is an empty plot of the type, and no planting is under way.
    static bool CanPlant(const VtPlacementObject& object, Type_FarmType type);
    // Whether the field has an empty plot for a seed.
    static bool HasEmptyPlot(const DBC_FarmData& seed);

    SlotRows mSlotDatas;
    std::vector<std::shared_ptr<VtUILayoutItem>> LayoutItemList;
    float SelectElapsedSeconds = 0;  // since the drag last reached a new plot

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLayoutEvent(eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem* cell);
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched);
    void FinishDrag();

    // Item ids of the previous and the current plot. If they are equal, the list keeps its scroll position.
    int32_t mPrevTargetItemID = 0, mCurrentTargetItemID = 0;
    Ref<DragItem> CurrentDragDropItem;
    std::shared_ptr<SlotData> draggedRow;  // null when no drag is under way
    bool isHiding = false;
};
