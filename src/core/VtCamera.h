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

private:
    static inline std::vector<Ref<Camera>> appliedSafeAreaCameras;
    static inline Rect lastSafeAreaRect;
};
