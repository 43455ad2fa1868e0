// The cameras that show the interface and the game's world, and the fitting of cameras to the screen's safe area.
#pragma once

#include "engine/gfx/Camera.h"

class VtCamera {
public:
    // The camera of the interface. The window manager sets it.
    static inline Ref<Camera> mHudCamera;
    // The camera that shows the game's world, such as the home. CameraCtrl sets it.
    static inline Ref<Camera> FieldCamera;

    // The last of the running cameras that draw a layer, or null. The result is cached while that camera exists.
    static Camera* FindCameraForLayer(int layer);

    // Fits a camera to the safe area. If that has changed, the cameras fitted earlier are updated too.
    static void ApplySafeArea(Camera* camera);

    // Convert between the field's and the UI's position for the same point on the screen. Without a camera, they return
    // the origin. With ZIsZero, the UI position's z is 0, and the field position's z is that of FieldCamera.
    static glm::vec3 FieldPos_To_UIPos(const glm::vec3& fieldWorldPos, bool ZIsZero);
    static glm::vec3 UIPos_To_FieldPos(const glm::vec3& uiWorldPos, bool ZIsZero);

private:
    static inline std::unordered_map<int, Ref<Camera>> LayerToCameraDic;
    static inline std::vector<Ref<Camera>> appliedSafeAreaCameras;
    static inline Rect lastSafeAreaRect;
};
