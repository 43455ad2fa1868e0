// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Whether that distance is 0, found much sooner. The direction is a guess, such as that between their centres.
bool Touch(const Shape& a, const Shape& b, const glm::vec3& fromAToB);
// Overlap and containment tests for flat polygons.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
