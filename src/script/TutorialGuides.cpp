/*
 * Turns what a running tutorial shows on the screen into one line of script text, such as a tap,
 * hold or drag. FindStep tries the guides in a fixed order: the dragging finger, then a marked
 * widget, then an arrow. Positions become pixels of the screen first and then names from
 * Targets::NameOf. Nothing is played or stored here, so the caller runs the step and counts the
 * tries.
 */
#include "script/TutorialGuides.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTaskGroup.h"
#include "engine/base/Format.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIRoot.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "game/tutorial/VtTutorialArrowCtrl.h"
#include "game/tutorial/VtTutorialManager.h"
#include "script/FieldTargets.h"
#include "script/Targets.h"
#include "ui/layout/VtUIIndicator.h"

namespace {

glm::vec2 OnScreen(const Node& guide, const glm::vec3& inWorld) {
    const UICamera* camera = UICamera::FindForLayer(guide.GetLayer());
    // Without a camera for the guide's layer, the result is the screen's lower left corner.
    return camera ? glm::vec2(camera->GetCamera().WorldToScreen(inWorld)) : glm::vec2(0);
}

// Lists the places of all objects that are of the same kind as the object at `place`. The tutorial's finger leads to
// one farm plot only, but the player's drag must reach every plot.
std::string ListAlike(glm::vec2 place) {
    constexpr float near = 60;
    for (const int32_t itemId : FieldTargets::ListItems()) {
        const std::vector<glm::vec2> points = FieldTargets::FindItems(itemId);
        // The first kind with an object less than 60 pixels from `place` wins, and later kinds are
        // not looked at.
        if (std::ranges::none_of(points, [=](glm::vec2 point) { return glm::distance(point, place) < near; })) continue;
        std::string way;
        // Each name gets a leading space, so the caller can append the result directly to a drag
        // step.
        for (const glm::vec2 point : points) way += " " + Targets::NameOf(point);
        return way;
    }
    return "";
}

std::string FollowFinger(const VtTutorialManager& tutorials) {
    if (const VtPlacementObject* held = ObjectManager::instance->attachObject()) {  // drag the object from its tile
        const TileCoord from = held->MyCoord(), to = tutorials.TargetTileCoord;
        const std::vector<glm::vec2> start = FieldTargets::FindTile({from.x, from.y}),
                                     end = FieldTargets::FindTile({to.x, to.y});
        // With a start at (100, 100) and an end at (300, 200), the drag goes on to (500, 300) and
        // then returns to (300, 200). If either tile isn't found, the finger's own path is used
        // instead.
        if (!start.empty() && !end.empty())  // drag past the target and back, because a short drag moves nothing
            return Format("drag {0} {1} {2}", Targets::NameOf(start[0]), Targets::NameOf(2.0f * end[0] - start[0]),
                          Targets::NameOf(end[0]));
    }
    std::string step = "drag";
    for (const glm::vec3& point : tutorials.mPosList)
        step += " " + Targets::NameOf(OnScreen(*tutorials.mDragIndicator, point));
    return step + ListAlike(OnScreen(*tutorials.mDragIndicator, tutorials.mPosList.back()));
}

std::string FollowArrow(const VtTutorialArrowCtrl& arrow, size_t tries) {
    const int32_t held = Constants::TUTO_LongTouch_TargetItemId, tapped = Constants::TUTO_TargetItemId;
    // An id of 0 or less counts as unset. A long touch takes precedence over a tap, and without
    // either id the arrow's tile is the target.
    const bool isGround = held <= 0 && tapped <= 0;
    const std::vector<glm::vec2> points = isGround ? FieldTargets::FindTile({arrow.myCoord.x, arrow.myCoord.y})
                                                   : FieldTargets::FindItems(held > 0 ? held : tapped);
    // This must precede the modulo below, which would otherwise divide by zero.
    if (points.empty()) return "";
    // Wraps around: with 3 objects, a `tries` of 4 takes the one at index 1.
    const std::string point = Targets::NameOf(points[tries % points.size()]);
    return held > 0 ? "hold " + point + " 1.5" : "tap " + point;
}

}  // namespace

std::string TutorialGuides::FindStep(size_t tries) {
    const VtTutorialManager* tutorials = VtTutorialManager::Running();
    if (!tutorials || tutorials->CurrentCompleteType == TCompleteType::None) return "";
    if (tutorials->mDragIndicator && tutorials->mDragIndicator->IsActive()) return FollowFinger(*tutorials);
    for (const VtUIIndicator* mark : Engine::FindAll<VtUIIndicator>())
        if (mark->IsTargetActive()) {
            const UIWidget& widget = *mark->TargetWidget;
            const Rect area = widget.GetLocalRect();
            // The rectangle is relative to the widget's node, so its middle needn't be the node's
            // origin: corner (0, -20) and size (100, 40) give (50, 0).
            const glm::vec3 middle = widget.GetNode().ToWorld({area.Corner() + area.Size() / 2.0f, 0});
            return "tap " + Targets::NameOf(OnScreen(widget.GetNode(), middle));
        }
    const auto arrows = Engine::FindAll<VtTutorialArrowCtrl>();
    return arrows.empty() ? "" : FollowArrow(*arrows.front(), tries);
}

std::string TutorialGuides::NameStep() {
    const VtTutorialManager* tutorials = VtTutorialManager::Running();
    const VtTaskGroup* run = tutorials ? tutorials->TutorialTaskGroup.Get() : nullptr;
    // The cast gives null for a task of another type, which leads to an empty name.
    const auto* step = run ? dynamic_cast<const VtTask_TutorialStep*>(run->GetCurrentTask()) : nullptr;
    return step ? Format("{0} {1}", step->TutorialStepId, step->GetType().name) : "";
}
