/*
 * Gives the object a pointer on the field balloon panel and keeps it up to date from spawn to
 * despawn. OnSpawned makes the pointer hidden and requests frames. In each frame, UpdateFrame lets
 * CheckOuterBallon ask CheckOutOfCamera for a side, and then shows and aims the pointer or hides
 * it. The functions that pass a call on to the pointer do nothing while there is none.
 */
#include "game/field/objects/VtPlacementObjectWithBalloon.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "engine/audio/Sound.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Node.h"
#include "game/field/balloons/VtUIObjectOuterPosBalloon.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/OuterSide.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtPlacementObjectWithBalloon, VtPlacementObject, FIELD(m_balloonType), FIELD(subBalloonTargetPos))
DESCRIBE(VtPlacementObject_AirBalloon, VtPlacementObject, FIELD(m_touch), FIELD(m_up), FIELD(m_down))

namespace {

// The object is out of view when it is beyond one of these limits. 0 and 1 are the edges of the screen.
constexpr float OutOfCameraLeft = -0.1f, OutOfCameraRight = 1.1f, OutOfCameraTop = 0.93f, OutOfCameraBottom = -0.1f;

}  // namespace

void VtPlacementObjectWithBalloon::OnSpawned() {
    VtPlacementObject::OnSpawned();
    // Removes a pointer left from an earlier spawn, so that the object never has two.
    DestroyOuterBallon();
    if (SpawnType() == eVtSpawnType::UI || ObjectManager::GetCurFieldType() != FieldType::Velmora ||
        !VtUIPanelFieldBalloon::instance)
        return;
    SpawnOuterBallon();
    if (!IsHaveBalloon()) VtUIPanelFieldBalloon::instance->SettingExploreBalloons(ObjectManager::IsEditing());
}

// Needs VtUIPanelFieldBalloon::instance, which OnSpawned has tested before the call.
void VtPlacementObjectWithBalloon::SpawnOuterBallon() {
    const Ref<Template> layout = VtUtil::ResourcesLoad<Template>("navigator_Airballoon", eBundleNameType::UI);
    if (!layout) return;
    Node& pointer = layout->Copy(&VtUIPanelFieldBalloon::instance->GetNode());
    OuterBalloon = pointer.Get<VtUIObjectOuterPosBalloon>();
    // A copy without the component is of no use, and would otherwise stay under the panel.
    if (!OuterBalloon) return pointer.DestroyNow();
    OuterBalloon->targetHandler = this;
    OuterBalloon->SetBalloonType(m_balloonType);
    OuterBalloon->SetActive(false);  // hidden until it gets its place in the next frame
    RequestFrames();
}

void VtPlacementObjectWithBalloon::OnDespawned() {
    VtPlacementObject::OnDespawned();
    DestroyOuterBallon();
}

void VtPlacementObjectWithBalloon::DestroyOuterBallon() {
    // The Ref isn't reset here. CheckOuterBallon tests it right after this call and relies on it
    // being null once the node is destroyed.
    if (OuterBalloon) OuterBalloon->GetNode().DestroyNow();
}

void VtPlacementObjectWithBalloon::OnDisabled() {
    VtPlacementObject::OnDisabled();
    // Only hides the pointer, so the next frame update can show it again.
    if (OuterBalloon) OuterBalloon->SetActive(false);
}

bool VtPlacementObjectWithBalloon::UpdateFrame() {
    const bool isBusy = VtPlacementObject::UpdateFrame();
    CheckOuterBallon();
    // A pointer counts as work to do even when the object itself is idle, because the camera can
    // move.
    return isBusy || OuterBalloon;
}

void VtPlacementObjectWithBalloon::CheckOuterBallon() {
    // Only objects on the field need OuterBalloon. OnSpawned made it before the spawn type was known.
    if (SpawnType() != eVtSpawnType::Field) DestroyOuterBallon();
    if (!OuterBalloon) return;
    // While the player edits the field, the side is None, which hides the pointer.
    const OuterSide side = ObjectManager::IsEditing() ? OuterSide::None : CheckOutOfCamera();
    OuterBalloon->SetActive(side != OuterSide::None);
    if (side != OuterSide::None) OuterBalloon->PointAt(RayPosition(), side);
}

OuterSide VtPlacementObjectWithBalloon::CheckOutOfCamera() const {
    const Camera* camera = Camera::GetMain();
    if (Constants::IsStartTutorial || !camera) return OuterSide::None;
    const glm::vec3 point = camera->WorldToViewport(RayPosition());
    // The vertical limits are tested first and decide the corners: a point at (1.3, 0.95) gives
    // TOP, not RIGHT. The top limit lies inside the screen, so an object just below the top edge
    // already counts as out of view, while x = 1.05 still counts as visible.
    if (point.y <= OutOfCameraBottom) return OuterSide::BOTTOM;
    if (point.y >= OutOfCameraTop) return OuterSide::TOP;
    if (point.x >= OutOfCameraRight) return OuterSide::RIGHT;
    return point.x <= OutOfCameraLeft ? OuterSide::LEFT : OuterSide::None;
}

void VtPlacementObjectWithBalloon::ChangeBalloonType(Type_ObjectWithBalloon balloonType) {
    if (OuterBalloon) OuterBalloon->ChangeBalloonType(balloonType);
}

void VtPlacementObjectWithBalloon::ReturnBalloonType() {
    if (OuterBalloon) OuterBalloon->ReturnBalloonType();
}

void VtPlacementObjectWithBalloon::ChangeState(bool onOff) {
    if (OuterBalloon) OuterBalloon->ChangeState(onOff);
}

// Asks only the expedition that belongs to this balloon type. Any other type is never exploring.
bool VtPlacementObjectWithBalloon::IsExploring() const {
    if (m_balloonType == Type_ObjectWithBalloon::HotAirBalloon)
        return CDAirBalloon::Get()->GetCurrentExploreState() == eExploreState::Exploring;
    return m_balloonType == Type_ObjectWithBalloon::Voyage &&
           CDVoyage::Get()->GetCurrentExploreState() == eExploreState::Exploring;
}

void VtPlacementObjectWithBalloon::OnChanged_UIBalloonInfo(VtUIFieldBalloonInfo* balloonInfo) {
    VtPlacementObject::OnChanged_UIBalloonInfo(balloonInfo);
    // Without balloon info, or when no expedition is running, the position isn't set and only the
    // flag is cleared.
    if (balloonInfo && IsExploring())
        SetBalloonPosition(RayPosition() + subBalloonTargetPos);
    else
        initBalloonPos = false;
}
