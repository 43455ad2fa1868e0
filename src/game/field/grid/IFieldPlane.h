// A tilted plane with a tile grid on it: the field itself, or the top of a table.
#pragma once

#include "engine/base/Geometry.h"

// The points p with dot(normal, p) + distance = 0.
struct Plane {
    glm::vec3 normal{0, 0, 1};
    float distance = 0;

    static Plane Through(const glm::vec3& a, const glm::vec3& b, const glm::vec3& c) {
        const glm::vec3 across = glm::cross(b - a, c - a);
        const float length = glm::length(across);
        const glm::vec3 normal = length > 0 ? across / length : glm::vec3(0);
        return {normal, -glm::dot(normal, a)};
    }
    // The point at which a ray meets the plane. Nothing if the ray points away from the plane or runs along it.
    std::optional<glm::vec3> RayCast(const Ray& ray) const {
        const std::optional<float> along = ray.Meet(normal * -distance, normal);
        return along && *along > 0 ? std::optional(ray.At(*along)) : std::nullopt;
    }
};

class IFieldPlane {
public:
    virtual Plane Field_Plane() = 0;
    virtual glm::vec3 Field_LocalToWorld(const glm::vec3& localPos) = 0;
    virtual glm::vec3 Field_WorldToLocal(const glm::vec3& worldPos) = 0;
    virtual glm::vec3 Field_PlaneWorldPos() = 0;

protected:
    ~IFieldPlane() = default;
};
