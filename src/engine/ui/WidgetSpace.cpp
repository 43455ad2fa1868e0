/*
 * Computes transforms between nodes by climbing the tree to a shared ancestor, and gathers widget
 * bounds by descending from a root. Between supplies the starting matrix for BoundsBelow, and
 * AddBelow extends it by one local matrix per level. OffsetInto stands apart and works on plain
 * rectangles.
 */
#include "engine/ui/WidgetSpace.h"

#include "engine/ui/UIWidget.h"

namespace {

glm::mat4 LocalMatrix(const Node& node) {
    const glm::vec3 &position = node.GetLocalPosition(), &scale = node.GetLocalScale();
    if (node.GetLocalRotation() == glm::quat(1, 0, 0, 0)) {
        glm::mat4 matrix(scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, scale.z, 0, position.x, position.y, position.z, 1);
        return matrix;
    }
    const glm::mat3 turn = glm::mat3_cast(node.GetLocalRotation());
    // Scale applies before rotation, so each turned axis is multiplied by its own factor.
    return {glm::vec4(turn[0] * scale.x, 0), glm::vec4(turn[1] * scale.y, 0), glm::vec4(turn[2] * scale.z, 0),
            glm::vec4(position, 1)};
}

// Whether a node is neither scaled nor rotated. For such nodes, adding positions is enough, and faster than a matrix.
bool OnlyShifts(const Node& node) {
    return node.GetLocalScale() == glm::vec3(1) && node.GetLocalRotation() == glm::quat(1, 0, 0, 0);
}

// The transform from a node's space to that of its ancestor `above`, or to world space if `above` is null.
glm::mat4 MatrixUpTo(const Node& from, const Node* above) {
    if (&from == above) return glm::mat4(1);
    glm::mat4 matrix = OnlyShifts(from) ? glm::mat4(1) : LocalMatrix(from);
    matrix[3] = glm::vec4(from.GetLocalPosition(), 1);
    for (const Node* at = from.GetParent(); at && at != above; at = at->GetParent()) {
        // A pure shift changes nothing but the translation column, so adding the position equals
        // the full product.
        if (OnlyShifts(*at))
            matrix[3] += glm::vec4(at->GetLocalPosition(), 0);
        else
            matrix = LocalMatrix(*at) * matrix;
    }
    return matrix;
}

// Here `matrix` leads from the node's space to the target space. Children get false for ignoreOwn,
// so just the root's widget is skipped. A disabled widget doesn't hide its children, but an
// inactive child drops its whole branch unless inactiveToo is set.
void AddBelow(const Node& node, const glm::mat4& matrix, bool ignoreOwn, bool inactiveToo, Bounds& bounds) {
    if (const UIWidget* widget = ignoreOwn ? nullptr : node.Get<UIWidget>(); widget && widget->IsEnabled())
        for (const glm::vec3& corner : widget->GetLocalCorners()) bounds.Add(glm::vec3(matrix * glm::vec4(corner, 1)));
    for (const Node* child : node.GetChildren())
        if (inactiveToo || child->IsActive())
            AddBelow(*child, matrix * LocalMatrix(*child), false, inactiveToo, bounds);
}

}  // namespace

glm::mat4 WidgetSpace::Between(const Node& from, const Node* to) {
    const Node* shared = to;
    while (shared && !from.IsBelow(*shared)) shared = shared->GetParent();
    const glm::mat4 up = MatrixUpTo(from, shared);
    // Climbs from `from` to the shared ancestor, then down to `to` through the inverse. With no
    // shared ancestor, the way leads through world space.
    return shared == to ? up : glm::inverse(MatrixUpTo(*to, shared)) * up;
}

Bounds WidgetSpace::BoundsBelow(const Node& root, bool ignoreRoot, bool inactiveToo) {
    return BoundsBelow(root, &root, ignoreRoot, inactiveToo);
}

Bounds WidgetSpace::BoundsBelow(const Node& root, const Node* relativeTo, bool ignoreRoot, bool inactiveToo) {
    Bounds bounds;
    AddBelow(root, Between(root, relativeTo), ignoreRoot, inactiveToo, bounds);
    return bounds;
}

glm::vec2 WidgetSpace::OffsetInto(const Rect& area, const Rect& content) {
    glm::vec2 offset(0), low = area.Corner(), high = low + area.Size();
    const glm::vec2 first = content.Corner(), last = first + content.Size();
    for (int i = 0; i < 2; ++i) {
        const float excess = content.Size()[i] - area.Size()[i];
        // Widens the allowed range for content that is too large. For an area from 0 to 100 and
        // content from -60 to 80, the excess is 40 and the range becomes -40 to 140. The offset is
        // then 20, and the content covers -40 to 100.
        if (excess > 0) low[i] -= excess, high[i] += excess;
        if (first[i] < low[i]) offset[i] += low[i] - first[i];
        if (last[i] > high[i]) offset[i] -= last[i] - high[i];
    }
    return offset;
}
