// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether two bodies touch, with a proof that often still holds after they have moved.
struct Contact {
    bool touches = false;
    // For bodies that are apart: the direction, from the second to the first, in which the gap between them is `reach`.
    // For bodies that touch: the vector from a point of the second to a point of the first. They touch for as long as
    // this vector is no longer than `reach`.
    glm::vec3 way{0};
    float reach = -1;

    // Whether `touches` is certain to stay as it is after the first body has moved by `shift` relative to the second,
    // and any of its points by up to `change` more.
    bool HoldsAfter(const glm::vec3& shift, double change) const {
        constexpr double rounding = 1e-4;
        const float left = touches ? reach - glm::length(way + shift) : reach + glm::dot(way, shift);
        return left > change + rounding;
    }
};
// Finds out whether two bodies touch, much faster than Distance. `fromAToB` may be a guess from their centres.
Contact FindContact(const Shape& a, const Shape& b, const glm::vec3& fromAToB);
// Overlap and containment tests for flat polygons.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
