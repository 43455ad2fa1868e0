// Small components for objects that have a camera.
#pragma once

#include "engine/gfx/Camera.h"

// A camera for photos of the field. It always stays switched off, because VtCaptureManager photographs the screen.
class CaptureCameraCtrl final : public Component {
    CLASS_TYPE(CaptureCameraCtrl)

public:
    Ref<Camera> CaptureCam;  // set by the .template file

private:
    void OnCreated() override;
};

// Before its object's camera renders, gives all shaders the camera's matrices "_Camera2World" and "_World2Camera".
class VtShaderCameraSetting final : public Component {
    CLASS_TYPE(VtShaderCameraSetting)

private:
    void OnCreated() override;
    void SetMatrices(Camera& myCamera);
};
