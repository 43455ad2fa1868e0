/*
 * Starts or stops the finger that shows a drag. The step hands the manager a function instead of a
 * finished path, so the points are looked up when that function is called, not when the step
 * starts the guide. Each entry of DragTypeList picks one kind of lookup: a tile, a position in the
 * world, a placed object or a widget. One failed lookup empties the whole path.
 */
#include "game/tutorial/steps/VtTask_TutorialStep_Drag.h"

#include "core/scene/VtCamera.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIWidget.h"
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

using Point = std::optional<glm::vec3>;

Point OfTile(TileCoord tile) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return std::nullopt;
    return VtCamera::FieldPos_To_UIPos(
        tiles->GetWorldPosByTileCoord(tile, eVtFieldZValue::Zero) + tiles->TileCenterDir(), true);
}

// The position of a placed object with this item id. If the objects are farm plots, chooses a ripe plot, or an empty
// plot if none is ripe.
Point OfObject(int32_t itemId) {
    // Without an ObjectManager the list is empty, and the result is no point, just as for an item
    // that isn't placed.
    const auto objects = ObjectManager::instance ? ObjectManager::instance->GetFurnituresByItemId(itemId)
                                                 : std::vector<VtPlacementObject*>();
    // The status is the outer loop, so a ripe plot late in the list wins over an empty plot at its
    // start. Objects without a farm match in neither pass and are left to the last line, which
    // takes the first object.
    for (const CDFarm::eStatus status : {CDFarm::eStatus::Complete, CDFarm::eStatus::Ready})
        for (const VtPlacementObject* object : objects)
            if (object->CurrentFarm() && object->CurrentFarm()->CurrentStatus() == status)
                return OfTile(object->MyCoord());
    return objects.empty() ? std::nullopt : OfTile(objects[0]->MyCoord());
}

// The middle of the last widget of this name.
template <class T>
Point OfWidget(const std::string& name) {
    // The search doesn't stop at a match, so a later match replaces the point. A match for which
    // GetBelow finds no UIWidget leaves the earlier point in place.
    Point point;
    for (const T* found : Engine::FindAll<T>())
        if (const UIWidget* widget = found->GetNode().name == name ? found->template GetBelow<UIWidget>() : nullptr)
            point = widget->GetNode().ToWorld({widget->GetLocalRect().Center(), 0});
    return point;
}

// Gives a default value past the end, so the other lists may be shorter than DragTypeList. With
// three types and one target, points 1 and 2 get the target (0, 0).
template <class T>
T At(const List<T>& list, size_t index) {
    return index < list.size() ? list[index] : T();
}

}  // namespace

std::optional<glm::vec3> VtTask_TutorialStep_Drag::PointOf(size_t index) const {
    const TutorialPoint target = At(DragGuideTarget, index);
    switch (DragTypeList[index]) {
        case TDragPostionType::Coord:
            return OfTile({int32_t(target.x), int32_t(target.y)});
        case TDragPostionType::Position:
            return VtCamera::FieldPos_To_UIPos({target.x, target.y, 0}, true);
        case TDragPostionType::ItemId:
            return OfObject(At(DragGuideTargetItemId, index));
        case TDragPostionType::UIButtonName:
            return OfWidget<VtUIButton>(At(TargetUI_Names, index));
        case TDragPostionType::UISpriteName:
            return OfWidget<UIWidget>(At(TargetUI_Names, index));
        default:
            return std::nullopt;
    }
}

std::vector<glm::vec3> VtTask_TutorialStep_Drag::FindPath() const {
    std::vector<glm::vec3> path;
    for (size_t i = 0; i < DragTypeList.size(); ++i) {
        const std::optional<glm::vec3> point = PointOf(i);
        // One missing point gives up the whole path, so the finger isn't led along a route with a
        // gap in it.
        if (!point) return {};
        path.push_back(*point);
    }
    return path;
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
        // The guide gets a copy of this step, since the step may be destroyed before the guide.
        manager->MoveDragGuide([step = *this] { return step.FindPath(); }, drag_Duration, DragGuideUIType,
                               drag_TargetItemId);
    }
    co_await PhysicsStep();
}
