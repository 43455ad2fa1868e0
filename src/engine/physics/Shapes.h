// Geometry tests on shapes, independent of the scene.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The distance between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// Overlap and containment tests for flat polygons.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
