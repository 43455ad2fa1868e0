/*
 * Finds cameras by layer, fits viewports to the screen's safe area and maps points between the
 * field and the interface. Lookups and fitted cameras are kept in static members, so a call
 * depends on earlier ones. The conversions go through viewport coordinates, which both cameras
 * share.
 */
#include "core/scene/VtCamera.h"

#include "engine/gfx/Screen.h"
#include "engine/scene/Node.h"

Camera* VtCamera::FindCameraForLayer(int layer) {
    Ref<Camera>& found = LayerToCameraDic[layer];
    // An entry stays null while no camera shows the layer, so the next call searches again.
    if (!found)
        for (Camera* camera : Camera::GetAll())
            if (camera->Shows(layer)) found = camera;
    return found.Get();
}

void VtCamera::ApplySafeArea(Camera* camera) {
    const std::vector<Camera*> running = Camera::GetAll();
    // Runs before the null check, so a null camera still clears out cameras that no longer exist.
    std::erase_if(appliedSafeAreaCameras, [&](const Ref<Camera>& fitted) {
        return std::find(running.begin(), running.end(), fitted.Get()) == running.end();
    });
    if (!camera) return;
    // At least 1 in each direction, because the safe area is divided by this size.
    const glm::vec2 screen = glm::max(Screen::Size(), glm::ivec2(1));
    const Rect safe = Screen::SafeArea();
    const Rect part{safe.x / screen.x, safe.y / screen.y, safe.width / screen.x, safe.height / screen.y};
    camera->viewport = part;
    if (!(part == lastSafeAreaRect)) {
        lastSafeAreaRect = part;
        for (const Ref<Camera>& fitted : appliedSafeAreaCameras) fitted->viewport = part;
    }
    // Keeps a camera from being listed twice when it is fitted again.
    if (std::find(appliedSafeAreaCameras.begin(), appliedSafeAreaCameras.end(), camera) == appliedSafeAreaCameras.end())
        appliedSafeAreaCameras.emplace_back(camera);
}

glm::vec3 VtCamera::FieldPos_To_UIPos(const glm::vec3& fieldWorldPos, bool ZIsZero) {
    if (!mHudCamera || !FieldCamera) return glm::vec3(0);
    const glm::vec3 pos = mHudCamera->ViewportToWorld(FieldCamera->WorldToViewport(fieldWorldPos));
    return {pos.x, pos.y, ZIsZero ? 0 : pos.z};
}

glm::vec3 VtCamera::UIPos_To_FieldPos(const glm::vec3& uiWorldPos, bool ZIsZero) {
    if (!mHudCamera || !FieldCamera) return glm::vec3(0);
    const glm::vec3 pos = FieldCamera->ViewportToWorld(mHudCamera->WorldToViewport(uiWorldPos));
    return {pos.x, pos.y, ZIsZero ? FieldCamera->GetNode().GetPosition().z : pos.z};
}
