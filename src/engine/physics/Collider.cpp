/*
 * Turns each collider's properties and its node's pose into a world-space Shape, and answers ray
 * casts and overlap tests with it. The MakeShape methods supply the points, and Refresh calls them
 * only after a property or the pose has changed. GetShape, GetBounds and Cast refresh first, so
 * code that reads the cached fields directly must make sure that a refresh has happened. Refresh
 * also adds up how much the shape has turned or grown, which lets Contacts judge whether an
 * earlier result still holds.
 */
#include "engine/physics/Collider.h"

#include "engine/base/GeometryTypes.h"
#include "engine/physics/Contacts.h"
#include "engine/scene/Node.h"

namespace {

// How far a shape's points have moved because the shape was turned or resized. Moving the whole shape doesn't count.
double GetChange(const Shape& before, const Shape& after) {
    constexpr double another = 1e6;
    // Points can't be matched when their number differs, for example when a capsule shrinks to a
    // sphere, so this counts as a huge change.
    if (before.points.size() != after.points.size()) return another;
    float longest = 0;
    for (size_t i = 1; i < after.points.size(); ++i) {
        const glm::vec3 way = (after.points[i] - after.points[0]) - (before.points[i] - before.points[0]);
        longest = std::max(longest, glm::dot(way, way));
    }
    return std::sqrt(longest) + std::abs(after.radius - before.radius);
}

}  // namespace

void BoxCollider::MakeShape(Shape& into) const {
    for (int i = 0; i < 8; ++i) {
        // The bits of `i` choose the sides: 5 is binary 101 and gives (0.5, -0.5, 0.5).
        glm::vec3 corner((i & 1) ? 0.5f : -0.5f, (i & 2) ? 0.5f : -0.5f, (i & 4) ? 0.5f : -0.5f);
        into.points.push_back(GetNode().ToWorld(center + corner * size));
    }
}

void CapsuleCollider::MakeShape(Shape& into) const {
    glm::vec3 scale = glm::abs(GetNode().GetScale());
    float around = std::max({axis == 0 ? 0 : scale.x, axis == 1 ? 0 : scale.y, axis == 2 ? 0 : scale.z});
    // Half the distance between the centres of the round ends, in world units. With axis 1, height
    // 4, radius 0.5 and scale (1, 2, 1), it is 4 * 0.5 * 2 - 0.5 = 3.5. `along.y` is then 3.5 / 2
    // = 1.75, because ToWorld applies the scale again.
    float half = std::max(height * 0.5f * scale[axis] - radius * around, 0.0f);
    glm::vec3 along(0);
    along[axis] = scale[axis] > 0 ? half / scale[axis] : 0;
    into.radius = radius * around;
    into.points.push_back(GetNode().ToWorld(center + along));
    if (half > 0) into.points.push_back(GetNode().ToWorld(center - along));
}

void HullCollider::MakeShape(Shape& into) const {
    for (const glm::vec3& point : points) into.points.push_back(GetNode().ToWorld(point));
}

void FlatBoxCollider::MakeShape(Shape& into) const {
    // The corners must go around the edge, because their order defines the polygon.
    for (glm::vec2 corner : {glm::vec2(-0.5f, -0.5f), {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}})
        into.points.push_back(GetNode().ToWorld(glm::vec3(center + corner * size, 0)));
}

void FlatPolygonCollider::MakeShape(Shape& into) const {
    for (const glm::vec2& point : points) into.points.push_back(GetNode().ToWorld(glm::vec3(point, 0)));
}

void Collider::Refresh() const {
    uint32_t pose = GetNode().GetPoseVersion();
    if (!changed && pose == poseVersion) return;
    changed = false;
    poseVersion = pose;
    static Shape before;  // static, so that its memory is reused
    before = shape;
    shape.points.clear();
    MakeShape(shape);
    // Changes add up and never cancel out, so turning a shape back makes the sum larger, not
    // smaller.
    changes += GetChange(before, shape);
    bounds = Bounds();
    for (const glm::vec3& point : shape.points) {
        bounds.Add(point - shape.radius);
        bounds.Add(point + shape.radius);
    }
}

const Shape& Collider::GetShape() const {
    Refresh();
    return shape;
}

const Bounds& Collider::GetBounds() const {
    Refresh();
    return bounds;
}

std::optional<float> Collider::Cast(const Ray& ray, float length, float width) const {
    Refresh();
    if (shape.points.empty()) return std::nullopt;
    glm::vec3 direction = glm::normalize(ray.direction);
    if (IsFlat()) {
        std::optional<float> meets = Ray{ray.origin, direction}.Meet(shape.points[0], glm::vec3(0, 0, 1));
        if (!meets && ray.origin.z == shape.points[0].z) meets = 0;
        if (!meets || *meets > length || !shapes::FlatContains(shape, glm::vec2(ray.origin + direction * *meets)))
            return std::nullopt;
        return meets;
    }
    // Returns early if the ray passes far from the shape, as most rays do.
    const glm::vec3 toMiddle = bounds.Center() - ray.origin;
    // This measures from the ray's whole line, which also runs backwards, so a shape behind the
    // origin can pass.
    if (glm::length(toMiddle - direction * glm::dot(toMiddle, direction)) >
        glm::length(bounds.Size()) / 2 + width + 1e-3f)
        return std::nullopt;
    // Moves a ball along the ray until it touches the shape. Each step is as long as the gap between the two.
    constexpr float touching = 1e-4f;
    Shape ball{{ray.origin}, width};
    float at = 0;
    // For a box of size 1 around the world's origin and a ray of width 0 from z = -5 along z, the
    // first gap is 4.5 and the next about 0, so the result is 4.5.
    for (int i = 0; i < 64 && at <= length; ++i) {
        float space = shapes::Distance(ball, shape);
        if (space < touching) return at;
        at += space;
        ball.points[0] = ray.origin + direction * at;
        // The ball is past the shape and moving away, so it can't touch it any more.
        if (i > 2 && glm::dot(bounds.Center() - ball.points[0], direction) < -glm::length(bounds.Size()) - width) break;
    }
    return std::nullopt;
}

bool Collider::Overlaps(const Collider& other) const { return Contacts::Find(*this, other).touches; }

DESCRIBE_EMPTY(Collider, Component)
DESCRIBE(BoxCollider, Collider, PROPERTY(Center), PROPERTY(Size))
DESCRIBE(CapsuleCollider, Collider, PROPERTY(Center), PROPERTY(Radius), PROPERTY(Height), PROPERTY(Axis))
DESCRIBE(HullCollider, Collider, PROPERTY(Points))
DESCRIBE(FlatBoxCollider, Collider, PROPERTY(Center), PROPERTY(Size))
DESCRIBE(FlatPolygonCollider, Collider, PROPERTY(Points))
