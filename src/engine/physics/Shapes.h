// The arithmetic of shapes, apart from objects.
#pragma once

#include "engine/physics/Collider.h"

namespace shapes {

// The space between two convex bodies; 0 when they touch.
float Distance(const Shape& a, const Shape& b);
// The same for flat polygons: whether they touch, and whether a point lies in one.
bool FlatOverlap(const Shape& a, const Shape& b);
bool FlatContains(const Shape& shape, const glm::vec2& point);

}  // namespace shapes
