// Coordinate conversions and bounds for widgets.
#pragma once

#include "engine/base/Geometry.h"

class Node;

namespace WidgetSpace {

// The transform from one node's space to another's, or to the world if `to` is null.
glm::mat4 Between(const Node& from, const Node* to);

// The bounds of all enabled widgets in a subtree, in the root's space or another node's. Can leave out the root's
// widget and include inactive ones. Empty if there are none.
Bounds BoundsBelow(const Node& root, bool ignoreRoot = false, bool inactiveToo = false);
Bounds BoundsBelow(const Node& root, const Node* relativeTo, bool ignoreRoot = false, bool inactiveToo = false);

// How far a rectangle has to move to lie inside an area or, if the rectangle is larger, to cover the area.
glm::vec2 OffsetInto(const Rect& area, const Rect& content);

}  // namespace WidgetSpace
