/*
 * Turns a field point into a UI position and moves the window there on showing, on each UI update
 * and late in the frame, until hiding clears the target.
 */
#include "game/field/camera/VtUIWindowFieldPos.h"

#include "core/scene/VtCamera.h"
#include "engine/scene/Node.h"

DESCRIBE_EMPTY(VtUIWindowFieldPos, VtUIWindow)

void VtUIWindowFieldPos::SetPosByFieldTrans(const glm::vec3& targetPos, const glm::vec3& addPos) {
    TargetPos = targetPos;
    FieldWorldPos = addPos;
    // A zero targetPos means that there is no target, which SetPosByFieldPos relies on.
    SetKind = targetPos != glm::vec3(0) ? eSetKind::Trans : eSetKind::WorldPos;
    UpdateTransform();
}

void VtUIWindowFieldPos::UpdateTransform() {
    if (SetKind == eSetKind::None) return;
    const glm::vec3 anchor = SetKind == eSetKind::Trans ? TargetPos + FieldWorldPos : FieldWorldPos;
    // The window keeps its own z, so following the field doesn't change its depth.
    const glm::vec3 position(glm::vec2(VtCamera::FieldPos_To_UIPos(anchor, true)), GetNode().GetPosition().z);
    if (position != GetNode().GetPosition()) GetNode().SetPosition(position);
}

void VtUIWindowFieldPos::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    UpdateTransform();
}

void VtUIWindowFieldPos::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    UpdateTransform();
}

void VtUIWindowFieldPos::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    SetKind = eSetKind::None;
    TargetPos = glm::vec3(0);
}
