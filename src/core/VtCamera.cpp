/*
 * Turns the safe area from pixels into fractions of the screen and gives it to cameras as their
 * viewport, remembering each fitted one for later changes.
 */
#include "core/VtCamera.h"

#include "engine/gfx/Screen.h"

void VtCamera::ApplySafeArea(Camera* camera) {
    const std::vector<Camera*> running = Camera::GetAll();
    // Runs even for a null camera, and first, so that the loop below meets running cameras only.
    std::erase_if(appliedSafeAreaCameras, [&](const Ref<Camera>& fitted) {
        return std::find(running.begin(), running.end(), fitted.Get()) == running.end();
    });
    if (!camera) return;
    // At least 1, against division by zero.
    const glm::vec2 screen = glm::max(Screen::Size(), glm::ivec2(1));
    const Rect safe = Screen::SafeArea();
    const Rect part{safe.x / screen.x, safe.y / screen.y, safe.width / screen.x, safe.height / screen.y};
    camera->viewport = part;
    if (!(part == lastSafeAreaRect)) {
        lastSafeAreaRect = part;
        for (const Ref<Camera>& fitted : appliedSafeAreaCameras) fitted->viewport = part;
    }
    if (std::find(appliedSafeAreaCameras.begin(), appliedSafeAreaCameras.end(), camera) == appliedSafeAreaCameras.end())
        appliedSafeAreaCameras.emplace_back(camera);
}
