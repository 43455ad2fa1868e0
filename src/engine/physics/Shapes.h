// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether two bodies touch, and how far they can move until they must be compared again.
struct Contact {
    bool touches = false;
    // If the bodies are apart: the direction from the second body to the first, as a unit vector. If they touch: see
    // `reach`.
    glm::vec3 way{0};
    // If the bodies are apart: the width of the gap along `way`. If they touch: the length that `way + shift` may reach
    // before the bodies must be compared again (see HoldsAfter).
    float reach = -1;

    // Returns false if the bodies have moved so far that they must be compared again. The first body has moved by
    // `shift` relative to the second. Turning and scaling have moved no point by more than `change`.
    bool HoldsAfter(const glm::vec3& shift, double change) const {
        constexpr double rounding = 1e-4;
        const float left = touches ? reach - glm::length(way + shift) : reach + glm::dot(way, shift);
        return left > change + rounding;
    }
};
// Finds out whether two bodies touch, much faster than Distance. `fromAToB` is roughly the way from `a` to `b`.
Contact FindContact(const Shape& a, const Shape& b, const glm::vec3& fromAToB);
// Overlap and containment tests for flat polygons.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
