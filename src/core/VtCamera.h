// The cameras that all parts of the game share: those of the interface and the field, and all that keep to the part of
// the screen without cut-outs.
#pragma once

#include "engine/gfx/Camera.h"

class VtCamera {
public:
    // The camera of the interface. The window manager sets it.
    static inline Ref<Camera> mHudCamera;
    // The camera of the field. CameraCtrl sets it.
    static inline Ref<Camera> mFieldCamera;

    // Fits a camera to the safe part of the screen. When that has changed, all that were fitted before follow.
    static void ApplySafeArea(Camera* camera);

    // The point that the other camera shows at the same place of the screen; the origin while a camera is missing. With
    // the flag, z is 0 in the interface and the camera's own in the field.
    static glm::vec3 FieldPos_To_UIPos(const glm::vec3& fieldWorldPos, bool ZIsZero);
    static glm::vec3 UIPos_To_FieldPos(const glm::vec3& uiWorldPos, bool ZIsZero);

private:
    static inline std::vector<Ref<Camera>> appliedSafeAreaCameras;
    static inline Rect lastSafeAreaRect;
};
