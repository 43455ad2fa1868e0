// Places and sizes of widgets as seen from each other.
#pragma once

#include "engine/base/Geometry.h"

class Node;

namespace WidgetSpace {

// From an object's space to that of another, exactly where one lies above the other. Null: the world.
glm::mat4 Between(const Node& from, const Node* to);

// The box around all enabled widgets on an object and below it, in the object's own space or that of another. Without
// the object's own widget, if wanted, and with inactive ones. Empty when there are none.
Bounds BoundsBelow(const Node& root, bool ignoreRoot = false, bool inactiveToo = false);
Bounds BoundsBelow(const Node& root, const Node* relativeTo, bool ignoreRoot = false, bool inactiveToo = false);

// How far a rectangle has to move to lie inside an area. Where it is larger than the area, the area is first widened by
// the excess at both sides.
glm::vec2 OffsetInto(const Rect& area, const Rect& content);

}  // namespace WidgetSpace
