// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether two bodies touch, and how far they can move before that must be checked again.
struct Contact {
    bool touches = false;
    // If the bodies are apart, `way` is a direction from the second body to the first, and `reach` is the gap in this
    // direction. If they touch, `way` leads from a point of the second body to a point of the first. When the bodies
    // move, they certainly still touch while this vector is shorter than `reach`.
    glm::vec3 way{0};
    float reach = -1;

    // Whether `touches` is certainly still right after the first body has moved by `shift`, relative to the second.
    // The bodies may also have turned or changed their size. This has moved their points by at most `change`.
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
