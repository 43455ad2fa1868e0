// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether two bodies touch, and how far they can move until they must be compared again.
struct Contact {
    bool touches = false;
    // If the bodies are apart: a unit vector from the second body to the first. If they touch, only HoldsAfter needs
    // `way`.
    glm::vec3 way{0};
    // If the bodies are apart: the width of the gap along `way`. If they touch: HoldsAfter returns false once the
    // vector `way + shift` is this long.
    float reach = -1;

    // Whether this result still holds after the bodies have moved. If not, compare the bodies again. `shift` is how far
    // the first body has moved relative to the second. `change` is the greatest distance by which turning and scaling
    // have moved any point.
    bool HoldsAfter(const glm::vec3& shift, double change) const {
        constexpr double rounding = 1e-4;
        const float left = touches ? reach - glm::length(way + shift) : reach + glm::dot(way, shift);
        return left > change + rounding;
    }
};
// Finds out whether two bodies touch. This is much faster than Distance. `fromAToB` is roughly the way from `a` to `b`.
Contact FindContact(const Shape& a, const Shape& b, const glm::vec3& fromAToB);
// Overlap and containment tests for flat polygons.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
