// Draws some layers of the scene to a part of the screen. All cameras are orthographic. They look along their z axis,
// so things with a smaller z are nearer.
#pragma once

#include "engine/gfx/Renderer.h"

enum class CameraClear : uint8_t { Color, Depth, Nothing };
ENUM_TYPE(CameraClear)

class Camera : public Component {
    CLASS_TYPE(Camera)

public:
    using Clear = CameraClear;

    Camera();
    ~Camera() override;

    // The running cameras in draw order: by depth, then oldest first.
    static std::vector<Camera*> GetAll();
    static void GetAll(std::vector<Camera*>& into);  // reuses the caller's vector
    // The oldest running camera whose object has the tag "MainCamera", or null.
    static Camera* GetMain();

    float depth = 0;
    uint32_t layerMask = 0xFFFFFFFF;
    bool Shows(int layer) const { return layerMask >> layer & 1; }
    Rect viewport{0, 0, 1, 1};   // in fractions of the screen
    Clear clear = Clear::Color;  // there is no depth buffer, so Clear::Depth clears nothing
    Color background{0, 0, 0, 1};
    float orthographicSize = 5;          // half the height of the view at zoom 1, in the world's units
    float zoom = 1;                      // larger is closer
    float nearClip = 0, farClip = 1000;  // anything nearer or farther isn't drawn
    // Fires just before the camera renders.
    Event<Camera&> onBeforeRender;

    // The size of the render target, the camera's pixel rectangle in it, and the visible world area relative to the
    // camera.
    glm::vec2 GetTargetSize() const;
    Rect GetPixelRect() const;
    Rect GetExtents() const;
    // The size of a pixel, in world units.
    float GetPixelSize() const;

    // Screen points are in pixels from the lower left corner. Viewport points run from 0 to 1 over the camera's part of
    // the screen. For both kinds of points, z is the distance from the camera.
    glm::vec3 WorldToViewport(const glm::vec3& world) const;
    glm::vec3 ViewportToWorld(const glm::vec3& point) const;
    glm::vec3 WorldToScreen(const glm::vec3& world) const;
    glm::vec3 ScreenToWorld(const glm::vec3& point) const;
    glm::vec3 ScreenToViewport(const glm::vec3& point) const;
    glm::vec3 ViewportToScreen(const glm::vec3& point) const;
    Ray ScreenRay(glm::vec2 point) const;
    Ray ViewportRay(glm::vec2 point) const;

    // The view matrix and the projection matrix.
    glm::mat4 GetWorldToCamera() const;
    glm::mat4 GetProjection() const;

    // Renders the camera's picture, or only `part` of the picture (in pixels), into a new texture. Also works if the
    // camera is disabled. The caller must destroy the texture.
    Ref<Texture> Render(glm::ivec2 size, std::optional<Rect> part = {});

private:
    glm::vec2 targetSize{0};  // the size of the picture that the camera is drawing into
};
