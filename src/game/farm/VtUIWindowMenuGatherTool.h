// Shows a tool over a ripe object. The player drags the tool over the field, and harvests all ripe objects of the
// same GatherUIGroup. When the drag ends, one request sends all harvests.
#pragma once

#include "engine/ui/DragItem.h"
#include "generated/enums/Ref_GatherUIType.h"
#include "ui/window/VtUIWindow.h"

class Sprite;
class VtFieldDepthChecker;
class VtPlacementObject;
class VtUIFarmGatherDragDropItem;
class VtUITweenAnimPlayer;
enum class eVtInputEvent : int32_t;

class VtUIWindowMenuGatherTool final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMenuGatherTool)

public:
    // Opens the tool, or harvests the object at once if it needs no tool. For a mine, opens the mine's slots instead.
    // Does nothing for an object that isn't ripe.
    void ShowFarmGatherTool(VtPlacementObject& placementObject);

    void OnShowBefore() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

    // Called by the dragged icon.
    void OnMenuIconDragStart(VtUIFarmGatherDragDropItem& dragDropItem);
    void OnMenuIconDragMove();
    void OnMenuIconDragEnd();
    // Harvests an object if it is ripe and its crop belongs to CurrentGatherUIGroup.
    void OnHarvest(VtPlacementObject& object);

    // Set by the layout.
    Ref<VtUITweenAnimPlayer> ToolTweenGroup;
    Ref<Sprite> ToolIcon;
    float PacketSendWaitSeconds = 5;  // after this long without a new harvest, the drag ends and its harvests are sent

    Ref_GatherUIType CurrentGatherUIType = Ref_GatherUIType::Max;
    int32_t CurrentGatherUIGroup = 0;

private:
    void OnEnabled() override;
    void OnLateFrame() override { FollowTarget(); }
    void OnDisabled() override;
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched);
    void FollowTarget();
    bool HarvestUnderBalloons();
    void EndHarvest();

    glm::vec3 TargetObjectWorldPos{0};
    float HarvestElapsedSeconds = 0;
    Ref<VtUIFarmGatherDragDropItem> DragDropItem;  // the dragged copy of the icon; null when no drag is under way
    // The objects that stand in forbidden places and have already been reported during the current drag.
    std::vector<Ref<VtPlacementObject>> misplaced;
};

// The tool's icon. The player drags a copy, which reports to the window.
class VtUIFarmGatherDragDropItem final : public DragItem {
    CLASS_TYPE(VtUIFarmGatherDragDropItem)

    void OnClone(Node& source) override { ParentWindow = source.GetAbove<VtUIWindowMenuGatherTool>(); }
    void OnDragDropStart() override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropEnd() override;

    Ref<VtUIWindowMenuGatherTool> ParentWindow;
};
