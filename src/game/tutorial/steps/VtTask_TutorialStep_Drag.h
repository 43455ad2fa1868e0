// Shows with a moving finger how to drag something, until another step removes the finger. DragTypeList[i] is
// the kind of the path's point i. The point itself is element i of the list for that kind.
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
    List<std::string> TargetUI_Names;     // the names of the nodes of buttons and sprites

private:
    // The path on the screen; empty while one of its points can't be found there.
    std::vector<glm::vec3> FindPath() const;
    std::optional<glm::vec3> PointOf(size_t index) const;
};
