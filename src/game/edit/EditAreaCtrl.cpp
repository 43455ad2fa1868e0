/*
 * Runs the frame of arrows around the object being placed. Enabling the component moves its node
 * to the held object and shows the arrows; disabling it parks the node at oPos and hides them. In
 * between, CheckState runs each frame and turns isItemOnImpossible, which this code only reads,
 * into the object's transparency and the landing sound.
 */
#include "game/edit/EditAreaCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/scene/Angles.h"
#include "game/field/grid/GridOverlays.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"

DESCRIBE(EditAreaCtrl, VtFieldDepthChecker, FIELD(arrows), FIELD(oPos), FIELD(arrow_Lotate_Floor),
         FIELD(arrow_Lotate_Wall))

namespace {

constexpr float FrameZ = -24;
constexpr float ImpossibleAlpha = 0.5f;
constexpr float LineWidth = 0.1f;  // in world units

using Turns = std::array<float, 4>;
// One angle around z for each arrow, in the order of the arrows list. The flipped tables hold the
// same angles with the sign reversed: -45 becomes 45.
constexpr Turns angle_z_floor{-45, -135, 135, 45}, angle_z_floor_flip{45, 135, -135, -45};
constexpr Turns angle_z_wall_Left{-80, -170, 100, 20}, angle_z_wall_Right{80, 170, -100, -20};

}  // namespace

void EditAreaCtrl::OnCreated() {
    ++Debug_Count;
    VtFieldDepthChecker::OnCreated();
    instance = this;
}

void EditAreaCtrl::OnEnabled() {
    VtFieldDepthChecker::OnEnabled();
    const VtPlacementObject* held = ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
    // With nothing held, the node and the arrows stay as they are.
    if (!held) return;
    SetPosition(held->GetNode().GetPosition());
    SetArrowsActive(true);
}

void EditAreaCtrl::CheckState() {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects) return;
    // Set every frame in both cases, so the object becomes opaque again as soon as it reaches a
    // possible place.
    objects->ChangeAlphaOfAttatchObject(isItemOnImpossible ? ImpossibleAlpha : 1);
    // The exchange stores this frame's drag state and yields the last one, so the later !isCarried
    // tests the new state. Dragging last frame and not now counts as landing. A release on an
    // impossible place stays silent, and moving to a possible place later without a drag doesn't
    // make up for it.
    const bool hasLanded = std::exchange(isCarried, objects->IsDragging()) && !isCarried && !isItemOnImpossible;
    if (VtUISoundManager* sounds = hasLanded ? VtUISoundManager::Get() : nullptr) sounds->PlaySound("thud");
}

void EditAreaCtrl::OnDisabled() {
    VtFieldDepthChecker::OnDisabled();
    // Sets the node directly, since SetPosition would replace the z of oPos with FrameZ.
    GetNode().SetPosition(oPos);
    SetArrowsActive(false);
    // Otherwise a drag cut short here could sound like a landing after the next enabling.
    isCarried = false;
}

void EditAreaCtrl::OnDestroyed() {
    VtFieldDepthChecker::OnDestroyed();
    --Debug_Count;
}

void EditAreaCtrl::SetPosition(const glm::vec3& pos) { GetNode().SetPosition({pos.x, pos.y, FrameZ}); }

void EditAreaCtrl::SetAngle(const glm::vec3& angle) { GetNode().SetRotation(Angles::ToTurn(angle)); }

void EditAreaCtrl::SetArrowsActive(bool flag) {
    for (const Ref<Node>& arrow : arrows)
        if (arrow) arrow->SetActive(flag);
}

void EditAreaCtrl::SetArrrowsPosition(std::span<const glm::vec3> pos) {
    for (size_t i = 0; i < std::min(arrows.size(), pos.size()); ++i)
        if (arrows[i]) arrows[i]->SetPosition(pos[i]);
}

void EditAreaCtrl::SetArrowAngle(Type_ItemPlaceLocateType type, bool isFlip) {
    const bool isOnWall = type == Type_ItemPlaceLocateType::WALLTYPE;
    // For other kinds of place, the arrows keep their last rotation.
    if (!isOnWall && type != Type_ItemPlaceLocateType::FLOORTYPE) return;
    const Turns& z =
        isOnWall ? (isFlip ? angle_z_wall_Right : angle_z_wall_Left) : (isFlip ? angle_z_floor_flip : angle_z_floor);
    // Floor arrows tilt around x and wall arrows around y. With the default tilts, the first arrow
    // of an unflipped wall object gets (0, 40, -80).
    for (size_t i = 0; i < std::min(arrows.size(), z.size()); ++i)
        if (arrows[i])
            arrows[i]->SetLocalRotation(Angles::ToTurn(isOnWall ? glm::vec3(0, arrow_Lotate_Wall.y, z[i])
                                                                : glm::vec3(arrow_Lotate_Floor.x, 0, z[i])));
}

LineRenderer& EditAreaCtrl::Line() {
    if (!mLine) mLine = MakeOverlayLines("Line", GetNode(), LineWidth, Color(1));
    return *mLine;
}

void EditAreaCtrl::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    for (const Ref<Node>& arrow : arrows) {
        Renderer* renderer = arrow ? arrow->GetBelow<Renderer>(true) : nullptr;
        if (!renderer) continue;
        renderer->SetSortingLayerName(sortinglayerName);
        // All arrows share the same order; depth isn't advanced for the caller.
        renderer->SetOrder(depth);
    }
}
