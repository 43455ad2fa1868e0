/*
 * Passes touch events to the held object, the object manager or the camera, and drops them if the
 * receiver doesn't exist.
 */
#include "game/field/camera/DragAreaCtrl.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/server/IsLive.h"

DESCRIBE_EMPTY(DragAreaCtrl, Component)

void DragAreaCtrl::OnPress(bool isDown) {
    VtPlacementObject* held = ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
    if (!held) return;
    try {
        // An exception from the held object's handler ends here and is reported only if IsLive()
        // is true.
        isDown ? held->OnDownObject() : held->OnReleaseObject(false);
    } catch (const std::exception& exception) {
        if (IsLive()) VtUtil::Crash_Exception(exception);
    }
}

void DragAreaCtrl::OnDrag(glm::vec2 delta) {
    if (ObjectManager::instance) ObjectManager::instance->OnDrag(delta);
}

void DragAreaCtrl::OnScroll(float delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnScroll(delta);
}
