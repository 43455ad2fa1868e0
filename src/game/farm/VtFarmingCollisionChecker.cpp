/*
 * Collects the farm objects that a dragged finger passes over. On each step of a drag, Sweep
 * switches the trigger on and moves it through SetPosition, which advances physics in small steps.
 * Contacts reach OnTouched, which fills SelectObjectList, and Meet then marks the entries that the
 * finger was really on. GetSelectObjectList filters this list by touch kind and layer. The list
 * grows until SetActive(false) empties it, which OnFrame does once the touch is over.
 */
#include "game/farm/VtFarmingCollisionChecker.h"

#include "core/scene/VtCamera.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Physics.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/SkeletonAnimation.h"

DESCRIBE(VtFarmingCollisionChecker, Component, FIELD(colliderSize), FIELD(mCollider), FIELD(outPos))

namespace {

constexpr float StepLength = 0.4f;  // less than a plot's height
// Limits the physics work of one move. Up to 12 * 0.4 = 4.8 units the steps keep their length; on
// a longer move they become wider.
constexpr int MostSteps = 12;
constexpr int LooksPerStep = 4;

// FollowZoom divides by this value, so it is kept at 0.01 or more. Without a camera control the
// zoom counts as 1.
float GetZoom() { return CameraCtrl::instance ? std::max(CameraCtrl::instance->GetZoomFactor(), 0.01f) : 1; }

// Returns the object if it reacts to this kind of touch and lies on one of the layers, otherwise null.
VtPlacementObject* Accept(const Ref<VtFieldObject>& touched, eVtRayCastKind kind,
                          VtFarmingCollisionChecker::Layers layers) {
    VtPlacementObject* object = dynamic_cast<VtPlacementObject*>(touched.Get());
    const bool accepts =
        object && object->CheckRayCastKind(kind) && std::ranges::count(layers, object->CurrentRoomLayerKind());
    return accepts ? object : nullptr;
}

}  // namespace

// The zoom and scale read here are the reference for FollowZoom, so they must be taken before
// anything rescales the node.
void VtFarmingCollisionChecker::OnCreated() {
    instance = this;
    originZoomfactor = GetZoom();
    originScale = GetNode().GetLocalScale();
    if (mCollider) mCollider->entered.Add({this, &VtFarmingCollisionChecker::OnTouched});
    SetActive(false);
}

void VtFarmingCollisionChecker::OnFrame() {
    if (!VtInputManager::instance || !VtInputManager::instance->OnTouch) SetActive(false);
}

// Switching on again during a drag keeps the list and lastPosition. Switching off forgets
// lastPosition too, so that the next drag doesn't sweep across the field from where the last one
// ended.
void VtFarmingCollisionChecker::SetActive(bool active) {
    if (active) {
        SetSize(colliderSize);
        FollowZoom();
    } else {
        SelectObject = nullptr;
        SelectObjectList.clear();
        lastPosition.reset();
        GetNode().SetPosition(outPos);
    }
    GetNode().SetActive(active);
}

void VtFarmingCollisionChecker::SetSize(float radius) {
    if (mCollider && mCollider->GetRadius() != radius) mCollider->SetRadius(radius);
}

// Keeps the trigger equally large on the screen at any zoom.
void VtFarmingCollisionChecker::FollowZoom() { GetNode().SetLocalScale(originScale * originZoomfactor / GetZoom()); }

void VtFarmingCollisionChecker::SetPosition(const glm::vec3& position) {
    const glm::vec2 to(position), from = lastPosition.value_or(to);
    lastPosition = to;
    // The first call after switching on has no earlier position, so the distance is 0 and the
    // clamp still gives one step. A move of 1 unit gives ceil(1 / 0.4) = 3 steps.
    const int steps = std::clamp(int(std::ceil(glm::distance(from, to) / StepLength)), 1, MostSteps);
    for (int step = 1; step <= steps; ++step) {
        GetNode().SetPosition({glm::mix(from, to, float(step) / float(steps)), 0});
        // Contacts at this position must be in the list before Meet goes through it, so physics
        // advances after each move.
        Physics::Step();
        // Looks back from the end of the step towards its start. With a single step the fractions
        // of the way are 1, 0.75, 0.5 and 0.25; the start itself is left out, because the step
        // before ended there.
        for (int look = 0; look < LooksPerStep; ++look)
            Meet(glm::mix(from, to, (float(step) - float(look) / float(LooksPerStep)) / float(steps)));
    }
}

// Marks the touched objects that are drawn at this place. If there are none, marks the nearest crop within a finger's
// reach, because saplings are tiny.
void VtFarmingCollisionChecker::Meet(glm::vec2 place) {
    const Camera* camera = VtCamera::FieldCamera.Get();
    if (!camera) return;
    const Ray ray = camera->ScreenRay(camera->WorldToScreen({place, 0}));
    bool isFree = true;
    Touched* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (Touched& touched : SelectObjectList) {
        VtFieldObject* object = touched.object.Get();
        if (!object) continue;
        Physics::Hit hit;
        if (object->RayCast(eVtRayCastKind::Normal, ray, hit) && object->ShowsAt(hit)) {
            touched.isMet = true;
            // The loop goes on after a hit, so overlapping objects are all marked. One hit is
            // enough to rule out the nearest crop.
            isFree = false;
        } else if (object->SkelFront && object->HasGrownTo({place, 0}, VtFieldObject::FingerReach)) {
            const float distance = glm::distance(place, glm::vec2(object->SkelFront->GetBounds().Center()));
            // At equal distances the crop touched first stays the nearest.
            if (distance < least) nearest = &touched;
            least = std::min(least, distance);
        }
    }
    if (isFree && nearest) nearest->isMet = true;  // only one, because each marked crop costs a potion
}

void VtFarmingCollisionChecker::OnTouched(Collider& other) {
    // The object may sit below or above the collider's node, so both directions are searched. Only
    // objects with a farm are listed, and each just once, so a repeated contact can't add a
    // second, unmarked entry.
    VtFieldObject* object = other.GetBelow<VtFieldObject>();
    if (!object) object = other.GetAbove<VtFieldObject>();
    const auto* placed = dynamic_cast<const VtPlacementObject*>(object);
    if (placed && placed->CurrentFarm() && !std::ranges::count(SelectObjectList, object, &Touched::object))
        SelectObjectList.push_back({object});
}

VtFarmingCollisionChecker::Objects VtFarmingCollisionChecker::GetSelectObjectList(eVtRayCastKind kind,
                                                                                  Layers layers) const {
    Objects accepted;
    for (const auto& [touched, isMet] : SelectObjectList) {
        // Only crops under the finger get a potion. Touching the collider isn't enough, because a young crop's collider
        // also covers the plots behind the crop.
        if (kind == eVtRayCastKind::FarmingAmplue && !isMet) continue;
        if (VtPlacementObject* object = Accept(touched, kind, layers)) accepted.emplace_back(object);
    }
    return accepted;
}

VtPlacementObject* VtFarmingCollisionChecker::GetSelectObject(eVtRayCastKind kind, Layers layers) const {
    return Accept(SelectObject, kind, layers);
}

// The result covers the whole drag so far, not just this step, so a caller gets the same objects
// again on later steps.
VtFarmingCollisionChecker::Objects VtFarmingCollisionChecker::Sweep(const Node& dragged, eVtRayCastKind kind,
                                                                    Layers layers) {
    SetActive(true);
    SetPosition(VtCamera::UIPos_To_FieldPos(dragged.GetPosition(), true));
    return GetSelectObjectList(kind, layers);
}

// Casts from the HUD camera through the last touch position. Without that camera the list is
// empty.
std::vector<Ref<Collider>> GetWidgetCollidersAtPointer() {
    std::vector<Ref<Collider>> colliders;
    if (const Camera* camera = VtCamera::mHudCamera.Get())
        for (const Physics::Hit& hit : Physics::CastAllFlat(camera->ScreenRay(Touch::LastPosition())))
            colliders.push_back(hit.collider);
    return colliders;
}
