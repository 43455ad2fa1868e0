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

// Sets the matrices "_Camera2World" and "_World2Camera" for all shaders whenever the camera on the same object is about
// to render.
class VtShaderCameraSetting final : public Component {
    CLASS_TYPE(VtShaderCameraSetting)

private:
    void OnCreated() override;
    void SetMatrices(Camera& myCamera);
};
