// Coordinate conversions and bounds for widgets.
#pragma once

#include "engine/base/Geometry.h"

class Node;

namespace WidgetSpace {

// The transform from one node's space to another's, or to the world if `to` is null.
glm::mat4 Between(const Node& from, const Node* to);

// The bounds of all enabled widgets on `root` and below it, in the space of `root`.
Bounds BoundsBelow(const Node& root, bool ignoreRoot = false, bool inactiveToo = false);
// The bounds of all enabled widgets on `root` and below it, in the space of `relativeTo`, or in world space if
// `relativeTo` is null.
Bounds BoundsBelow(const Node& root, const Node* relativeTo, bool ignoreRoot = false, bool inactiveToo = false);

// How far `content` must move to lie inside `area`. If `content` is larger than `area`, it must cover `area` instead.
glm::vec2 OffsetInto(const Rect& area, const Rect& content);

}  // namespace WidgetSpace
