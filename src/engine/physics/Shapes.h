// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether two bodies touch, and how far they can move until they must be compared again.
struct Contact {
    bool touches = false;
    // If the bodies are apart: a unit vector that points from the second body towards the first. If they touch: a
    // vector from a point of the second body to a point of the first, to be compared with `reach`.
    glm::vec3 way{0};
    // If the bodies are apart: the width of the gap along `way`. If they touch: a limit for later moves. When the first
    // body moves by `shift`, the bodies still touch as long as the vector `way + shift` is shorter than `reach`.
    float reach = -1;

    // Returns true if `touches` can't have changed since the bodies were compared. Since then, the first body has moved
    // by `shift` relative to the second, and turning and scaling have moved the bodies' points by at most `change`.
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
