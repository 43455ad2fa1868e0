/*
 * Switches a capture camera's node off on creation, and publishes a camera's view matrix and its
 * inverse to shaders before it renders.
 */
#include "game/field/camera/CameraComponents.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Shader.h"
#include "engine/scene/Node.h"

DESCRIBE(CaptureCameraCtrl, Component, FIELD(CaptureCam))
DESCRIBE_EMPTY(VtShaderCameraSetting, Component)

void CaptureCameraCtrl::OnCreated() { GetNode().SetActive(false); }

void VtShaderCameraSetting::OnCreated() {
    if (Camera* camera = Get<Camera>()) camera->onBeforeRender.Add({this, &VtShaderCameraSetting::SetMatrices});
}

void VtShaderCameraSetting::SetMatrices(Camera& myCamera) {
    static const int cameraToWorld = PropertyId("_Camera2World"), worldToCamera = PropertyId("_World2Camera");
    const glm::mat4 view = myCamera.GetWorldToCamera();
    // These globals are shared, so each camera with this component overwrites them just before its
    // own render.
    Shader::SetGlobal(cameraToWorld, glm::inverse(view));
    Shader::SetGlobal(worldToCamera, view);
}
