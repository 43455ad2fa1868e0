// The shared cameras of the UI and the field, and the fitting of cameras to the screen's safe area.
#pragma once

#include "engine/gfx/Camera.h"

class VtCamera {
public:
    // The camera of the interface. The window manager sets it.
    static inline Ref<Camera> mHudCamera;
    // The camera of the field. CameraCtrl sets it.
    static inline Ref<Camera> FieldCamera;

    // The last running camera that draws a layer, or null. The result is cached for as long as that camera exists.
    static Camera* FindCameraForLayer(int layer);

    // Fits a camera to the safe area. If that has changed, the cameras fitted earlier are updated too.
    static void ApplySafeArea(Camera* camera);

    // Converts a point so that the other camera shows it at the same place on the screen; returns the origin if a
    // camera is missing. With ZIsZero, the result's z is 0 in the interface, and the field camera's z in the field.
    static glm::vec3 FieldPos_To_UIPos(const glm::vec3& fieldWorldPos, bool ZIsZero);
    static glm::vec3 UIPos_To_FieldPos(const glm::vec3& uiWorldPos, bool ZIsZero);

private:
    static inline std::unordered_map<int, Ref<Camera>> LayerToCameraDic;
    static inline std::vector<Ref<Camera>> appliedSafeAreaCameras;
    static inline Rect lastSafeAreaRect;
};
