#include "game/tutorial/steps/VtTask_TutorialStep_Drag.h"

#include "core/scene/VtCamera.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/tutorial/VtTutorialManager.h"
#include "ui/widgets/VtUIButton.h"

DESCRIBE(TutorialPoint, void, FIELD(x), FIELD(y))
DESCRIBE(VtTask_TutorialStep_Drag, VtTask_TutorialStep, FIELD(isStopDrag), FIELD(drag_Duration), FIELD(DragGuideUIType),
         FIELD(drag_TargetItemId), FIELD(DragTypeList), FIELD(DragGuideTarget), FIELD(DragGuideTargetItemId),
         FIELD(TargetUI_Names))
VT_TASK_TITLE(VtTask_TutorialStep_Drag, "드래그 가이드")

namespace {

glm::vec3 OfTile(TileCoord tile) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return glm::vec3(0);
    return VtCamera::FieldPos_To_UIPos(
        tiles->GetWorldPosByTileCoord(tile, eVtFieldZValue::Zero) + tiles->TileCenterDir(), true);
}

glm::vec3 OfObject(int32_t itemId) {
    const auto objects = ObjectManager::instance ? ObjectManager::instance->GetFurnituresByItemId(itemId)
                                                 : std::vector<VtPlacementObject*>();
    return objects.empty() ? glm::vec3(0) : OfTile(objects[0]->MyCoord());
}

// The middle of the last one of this name.
template <class T>
glm::vec3 OfWidget(const std::string& name, Ref<Node>& node) {
    glm::vec3 point(0);
    for (const T* found : Engine::FindAll<T>())
        if (const UIWidget* widget = found->GetNode().name == name ? found->template GetBelow<UIWidget>() : nullptr) {
            point = widget->GetNode().ToWorld({widget->GetLocalRect().Center(), 0});
            node = widget->GetNode();
        }
    return point;
}

template <class T>
T At(const List<T>& list, size_t index) {
    return index < list.size() ? list[index] : T();
}

}  // namespace

glm::vec3 VtTask_TutorialStep_Drag::PointOf(size_t index, Ref<Node>& widget) const {
    const TutorialPoint target = At(DragGuideTarget, index);
    switch (DragTypeList[index]) {
        case TDragPostionType::Coord:
            return OfTile({int32_t(target.x), int32_t(target.y)});
        case TDragPostionType::Position:
            return VtCamera::FieldPos_To_UIPos({target.x, target.y, 0}, true);
        case TDragPostionType::ItemId:
            return OfObject(At(DragGuideTargetItemId, index));
        case TDragPostionType::UIButtonName:
            return OfWidget<VtUIButton>(At(TargetUI_Names, index), widget);
        case TDragPostionType::UISpriteName:
            return OfWidget<Sprite>(At(TargetUI_Names, index), widget);
        default:
            return glm::vec3(0);
    }
}

Routine VtTask_TutorialStep_Drag::_DoTask(VtProgress) {
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (IsSkipped() || !manager) {
        co_await EndOfFrame();
        co_return;
    }
    if (isStopDrag) {
        manager->ClearDragGuide();
    } else {
        std::vector<glm::vec3> points;
        Ref<Node> source, target;
        for (size_t i = 0; i < DragTypeList.size(); ++i) points.push_back(PointOf(i, i == 0 ? source : target));
        manager->MoveDragGuide(std::move(points), drag_Duration, DragGuideUIType, drag_TargetItemId);
        manager->mDragSource = source;
    }
    co_await PhysicsStep();
}
