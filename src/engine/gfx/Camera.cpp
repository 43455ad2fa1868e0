#include "engine/gfx/Camera.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Node.h"

ENUM_VALUES(CameraClear, {"Color", 0}, {"Depth", 1}, {"Nothing", 2})
DESCRIBE(Camera, Component, FIELD(depth), FIELD(layerMask), FIELD(viewport), FIELD(clear), FIELD(background),
         FIELD(orthographicSize), FIELD(zoom), FIELD(nearClip), FIELD(farClip))

namespace {
std::vector<Camera*>& All() {
    static auto& all = *new std::vector<Camera*>;
    return all;
}
}  // namespace

Camera::Camera() { All().push_back(this); }
Camera::~Camera() { std::erase(All(), this); }

std::vector<Camera*> Camera::GetAll() {
    std::vector<Camera*> running;
    GetAll(running);
    return running;
}

void Camera::GetAll(std::vector<Camera*>& into) {
    into.clear();
    for (Camera* camera : All())
        if (camera->IsRunning()) into.push_back(camera);
    std::sort(into.begin(), into.end(), [](Camera* a, Camera* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->GetId() < b->GetId();
    });
}

Camera* Camera::GetMain() {
    for (Camera* camera : All())
        if (camera->IsRunning() && camera->GetNode().tag == "MainCamera") return camera;
    return nullptr;
}

glm::vec2 Camera::GetTargetSize() const { return targetSize.x > 0 ? targetSize : glm::vec2(Screen::Size()); }

Rect Camera::GetPixelRect() const {
    const glm::vec2 size = GetTargetSize();
    return {viewport.x * size.x, viewport.y * size.y, viewport.width * size.x, viewport.height * size.y};
}

Rect Camera::GetExtents() const {
    const Rect pixels = GetPixelRect();
    const float height = 2 * orthographicSize / std::max(zoom, 1e-6f);
    const float width = height * pixels.width / std::max(pixels.height, 1e-6f);
    return {-width / 2, -height / 2, width, height};
}

float Camera::GetPixelSize() const { return GetExtents().height / std::max(GetPixelRect().height, 1e-6f); }

glm::mat4 Camera::GetWorldToCamera() const {
    const glm::mat4 turned = glm::mat4_cast(glm::inverse(GetNode().GetRotation()));  // ignores the node's scale
    const glm::vec3 position = GetNode().GetPosition();
    glm::mat4 result = turned;
    result[3] = turned * glm::vec4(-position, 1);
    return result;
}

glm::mat4 Camera::GetProjection() const {
    const Rect view = GetExtents();
    glm::mat4 result(1);
    result[0][0] = 2 / view.width;
    result[1][1] = 2 / view.height;
    result[2][2] = 2 / std::max(farClip - nearClip, 1e-6f);
    result[3][2] = -(farClip + nearClip) / std::max(farClip - nearClip, 1e-6f);
    return result;
}

glm::vec3 Camera::WorldToViewport(const glm::vec3& world) const {
    const glm::vec3 seen = glm::conjugate(GetNode().GetRotation()) * (world - GetNode().GetPosition());
    const Rect view = GetExtents();
    return {seen.x / view.width + 0.5f, seen.y / view.height + 0.5f, seen.z};
}

glm::vec3 Camera::ViewportToWorld(const glm::vec3& point) const {
    const Rect view = GetExtents();
    const glm::vec3 seen((point.x - 0.5f) * view.width, (point.y - 0.5f) * view.height, point.z);
    return GetNode().GetPosition() + GetNode().GetRotation() * seen;
}

glm::vec3 Camera::ScreenToViewport(const glm::vec3& point) const {
    const Rect pixels = GetPixelRect();
    return {(point.x - pixels.x) / std::max(pixels.width, 1e-6f), (point.y - pixels.y) / std::max(pixels.height, 1e-6f),
            point.z};
}

glm::vec3 Camera::ViewportToScreen(const glm::vec3& point) const {
    const Rect pixels = GetPixelRect();
    return {pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z};
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& world) const { return ViewportToScreen(WorldToViewport(world)); }
glm::vec3 Camera::ScreenToWorld(const glm::vec3& point) const { return ViewportToWorld(ScreenToViewport(point)); }

Ray Camera::ViewportRay(glm::vec2 point) const {
    return {ViewportToWorld({point, nearClip}), GetNode().GetRotation() * glm::vec3(0, 0, 1)};
}

Ray Camera::ScreenRay(glm::vec2 point) const { return ViewportRay(glm::vec2(ScreenToViewport({point, 0}))); }

Ref<Texture> Camera::Render(glm::ivec2 size, std::optional<Rect> part) {
    size = glm::clamp(size, glm::ivec2(1), glm::ivec2(Texture::MaxSize));
    struct Restored {
        Camera& camera;
        ~Restored() { camera.targetSize = {0, 0}; }
    } restored{*this};
    targetSize = size;
    return Drawing::Render(*this, size, part.value_or(Rect{0, 0, float(size.x), float(size.y)}));
}
