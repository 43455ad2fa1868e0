// The cameras that show the interface and the game's world, and the fitting of cameras to the screen's safe area.
#pragma once

#include "engine/gfx/Camera.h"

class VtCamera {
public:
    // The camera of the interface. The window manager sets it.
    static inline Ref<Camera> mHudCamera;
    // The camera that shows the game's world, such as the home. CameraCtrl sets it.
    static inline Ref<Camera> FieldCamera;

    // The camera that draws a layer, or null. If several cameras draw it, returns the last one. The result is cached.
    static Camera* FindCameraForLayer(int layer);

    // Fits a camera to the safe area. If the safe area has changed, the cameras of earlier calls are updated, too.
    static void ApplySafeArea(Camera* camera);

    // These functions convert a position in the field to the UI position at the same point on the screen, and back.
    // Without a camera, they return the origin.
    static glm::vec3 FieldPos_To_UIPos(const glm::vec3& fieldWorldPos, bool ZIsZero);  // with ZIsZero, z is 0
    // Despite its name, ZIsZero sets the result's z to the z of FieldCamera.
    static glm::vec3 UIPos_To_FieldPos(const glm::vec3& uiWorldPos, bool ZIsZero);

private:
    static inline std::unordered_map<int, Ref<Camera>> LayerToCameraDic;
    static inline std::vector<Ref<Camera>> appliedSafeAreaCameras;
    static inline Rect lastSafeAreaRect;
};
