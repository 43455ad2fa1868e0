// Shows the player how to drag something: a finger moves along a path until another step removes the finger.
// DragTypeList has an element for each point of the path. For example, if DragTypeList[2] is ItemId, point 2 is an
// object with the item id DragGuideTargetItemId[2].
#pragma once

#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TDragGuideUIType.h"
#include "generated/enums/TDragPostionType.h"

struct TutorialPoint {
    float x = 0, y = 0;
    RECORD_TYPE(TutorialPoint)
};

class VtTask_TutorialStep_Drag final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Drag)

public:
    Routine _DoTask(VtProgress print) override;

    bool isStopDrag = false;
    float drag_Duration = 0;  // seconds from point to point
    TDragGuideUIType DragGuideUIType = TDragGuideUIType::WITH_ITEM_SPRITE;
    int32_t drag_TargetItemId = 0;  // the item whose icon the finger carries
    List<TDragPostionType> DragTypeList;
    List<TutorialPoint> DragGuideTarget;  // tiles, or positions in the world
    List<int32_t> DragGuideTargetItemId;  // the item ids of placed objects
    List<std::string> TargetUI_Names;     // node names, for the types UIButtonName and UISpriteName

private:
    // Returns the finger's path on the screen. The path is empty if one of its points can't be found now.
    std::vector<glm::vec3> FindPath() const;
    std::optional<glm::vec3> PointOf(size_t index) const;
};
