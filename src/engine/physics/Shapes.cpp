/*
 * Measures the distance between convex hulls, decides whether they touch, and tests flat polygons.
 * Distance and FindContact follow the GJK algorithm on the Minkowski difference of the hulls,
 * which contains the origin exactly when the hulls meet. Support supplies a corner towards the
 * origin, Simplex reduces the corners found so far to those nearest the origin, and the nearest
 * point gives the next direction. Radii stay out of the search and only enter when a result is
 * judged. The flat tests use x and y and ignore radii.
 */
#include "engine/physics/Shapes.h"

namespace {

constexpr int MostRounds = 32;

// Double precision is needed. With single precision, a contact between a very long shape and a small one can be missed.
using Vector = glm::dvec3;

// Takes the Minkowski difference of two hulls, and returns its furthest corner in `direction`.
Vector Support(const Shape& a, const Shape& b, const Vector& direction) {
    // Starts from the first point, so a shape must have one. The callers return early for empty
    // shapes.
    auto furthest = [](const Shape& shape, const Vector& to) {
        Vector best(shape.points[0]);
        double most = glm::dot(best, to);
        for (const Vector point : shape.points)
            if (double reach = glm::dot(point, to); reach > most) most = reach, best = point;
        return best;
    };
    // The difference itself is never built. If `a` spans 0 to 2 on x and `b` spans 5 to 6, the
    // direction +x gives 2 - 5 = -3, and the hulls are 3 apart.
    return furthest(a, direction) - furthest(b, -direction);
}

// A point, a line, a triangle or a tetrahedron. Nearest() returns the point of the shape that is closest to the origin.
// This point can also be inside the shape.
struct Simplex {
    static constexpr int Faces[4][4] = {
        {0, 1, 2, 3}, {0, 2, 3, 1}, {0, 3, 1, 2}, {1, 3, 2, 0}};  // each face's corners, then the opposite corner
    Vector corners[4];
    int count = 0;

    void Keep(std::initializer_list<int> which) {
        Simplex kept;
        for (int i : which) kept.corners[kept.count++] = corners[i];
        *this = kept;
    }

    // `at` is where the origin projects onto the line, from 0 to 1. For (-1, 1, 0) and (3, 1, 0)
    // it is 4 / 16 = 0.25, which gives (0, 1, 0). Two equal corners give 0, so just one is kept.
    Vector NearestOnLine() {
        Vector a = corners[0], along = corners[1] - a;
        double length = glm::dot(along, along), at = length > 0 ? -glm::dot(a, along) / length : 0;
        if (at <= 0) return Keep({0}), corners[0];
        // Keep has moved the second corner to index 0.
        if (at >= 1) return Keep({1}), corners[0];
        return a + along * at;
    }

    // Tries the corners first, then the edges, then the inside. d1 and d2 measure how far the
    // origin lies from `a` along the two edges `ab` and `ac`; d3 and d4 do so from `b`, d5 and d6
    // from `c`.
    Vector NearestOnTriangle() {
        Vector a = corners[0], b = corners[1], c = corners[2], ab = b - a, ac = c - a;
        double d1 = -glm::dot(ab, a), d2 = -glm::dot(ac, a), d3 = -glm::dot(ab, b), d4 = -glm::dot(ac, b);
        double d5 = -glm::dot(ab, c), d6 = -glm::dot(ac, c);
        if (d1 <= 0 && d2 <= 0) return Keep({0}), a;
        if (d3 >= 0 && d4 <= d3) return Keep({1}), b;
        if (d6 >= 0 && d5 <= d6) return Keep({2}), c;
        // Weights of the three corners for the origin's projection. One that is not positive means
        // that the projection lies on or beyond the edge opposite that corner.
        double outsideC = d1 * d4 - d3 * d2, outsideB = d5 * d2 - d1 * d6, outsideA = d3 * d6 - d5 * d4;
        if (outsideC <= 0 && d1 >= 0 && d3 <= 0) return Keep({0, 1}), NearestOnLine();
        if (outsideB <= 0 && d2 >= 0 && d6 <= 0) return Keep({0, 2}), NearestOnLine();
        if (outsideA <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0) return Keep({1, 2}), NearestOnLine();
        double all = outsideA + outsideB + outsideC;
        // The corners lie on one line, so the division below would be by zero.
        if (all <= 0) return Keep({0, 1}), NearestOnLine();
        return a + ab * (outsideB / all) + ac * (outsideC / all);
    }

    // If the origin is inside, no face is chosen and all four corners stay. Otherwise at most
    // three remain. Distance and FindContact rely on this: a count of 4 means that the hulls
    // overlap.
    Vector NearestOnBody() {
        Simplex best;
        Vector nearest(0);
        double least = std::numeric_limits<double>::max();
        for (auto& face : Faces) {
            const Vector &a = corners[face[0]], &b = corners[face[1]], &c = corners[face[2]],
                         &opposite = corners[face[3]];
            Vector normal = glm::cross(b - a, c - a);
            double inner = glm::dot(opposite - a, normal), origin = -glm::dot(a, normal);
            // Equal signs mean that the origin and the opposite corner are on the same side. In a
            // flat tetrahedron `inner` is 0 and no side is the inner one, so the face is tried.
            if (inner * origin > 0 && inner != 0) continue;  // the origin lies on the inner side of this face
            Simplex part = *this;
            part.Keep({face[0], face[1], face[2]});
            Vector point = part.NearestOnTriangle();
            if (double distance = glm::dot(point, point); distance < least)
                least = distance, nearest = point, best = part;
        }
        if (best.count > 0) *this = best;
        return nearest;  // the origin itself if it lies inside the tetrahedron
    }

    // How far the origin lies inside the hull of the four corners.
    double DepthOfOrigin() const {
        // The smallest distance to the plane of a face. The tetrahedron is only part of the whole
        // difference, so the true depth is at least this much.
        double least = std::numeric_limits<double>::max();
        for (const auto& [first, second, third, opposite] : Faces) {
            const Vector& a = corners[first];
            const Vector normal = glm::cross(corners[second] - a, corners[third] - a);
            const double area = glm::length(normal);
            least = std::min(least, area > 0 ? std::abs(glm::dot(a, normal)) / area : 0);
        }
        return least;
    }

    Vector Nearest() {
        switch (count) {
            case 1:
                return corners[0];
            case 2:
                return NearestOnLine();
            case 3:
                return NearestOnTriangle();
            default:
                return NearestOnBody();
        }
    }
};

float Cross(const glm::vec2& a, const glm::vec2& b) { return a.x * b.y - a.y * b.x; }

// True if each line has the ends of the other on different sides. Parallel lines never meet here,
// even when they overlap.
bool LinesMeet(const glm::vec2& a, const glm::vec2& b, const glm::vec2& c, const glm::vec2& d) {
    float ac = Cross(b - a, c - a), ad = Cross(b - a, d - a), ca = Cross(d - c, a - c), cb = Cross(d - c, b - c);
    return ((ac > 0) != (ad > 0)) && ((ca > 0) != (cb > 0));
}

}  // namespace

float shapes::Distance(const Shape& a, const Shape& b) {
    if (a.points.empty() || b.points.empty()) return std::numeric_limits<float>::infinity();
    Simplex simplex;
    simplex.corners[simplex.count++] = Support(a, b, Vector(b.points[0] - a.points[0]) + Vector(1e-6, 0, 0));
    Vector nearest = simplex.corners[0];
    for (int i = 0; i < MostRounds; ++i) {
        const double square = glm::dot(nearest, nearest);
        if (square < 1e-12) return 0;
        const Vector next = Support(a, b, -nearest);
        // `next` bounds how near the difference can come. If `nearest` is 2 long, `square` is 4; a
        // dot product of 4 ends the search, while 3 leaves room for a nearer point.
        if (square - glm::dot(next, nearest) <= square * 1e-5) break;  // nothing lies nearer
        simplex.corners[simplex.count++] = next;
        nearest = simplex.Nearest();
        if (simplex.count == 4) return 0;
    }
    // Hulls 5 apart with radii 1 and 1.5 are 2.5 apart. Larger radii would go below 0, hence the
    // limit.
    return std::max(float(glm::length(nearest)) - a.radius - b.radius, 0.0f);
}

// Searches as Distance does, but stops as soon as it is certain whether the shapes touch.
shapes::Contact shapes::FindContact(const Shape& a, const Shape& b, const glm::vec3& fromAToB) {
    if (a.points.empty() || b.points.empty()) return {};
    // The lower limit lets shapes without a radius count as touching, and keeps `nearest` from
    // being zero when the next round normalizes it.
    const double space = double(a.radius) + b.radius, reach = std::max(space, 1e-6);
    Simplex simplex;
    // Points from `b` to `a`, as points of the difference do. It is only a first guess, so the
    // test for convergence below skips round 0.
    Vector nearest = Vector(-fromAToB) + Vector(1e-6, 0, 0);
    for (int i = 0; i <= MostRounds; ++i) {
        const Vector next = Support(a, b, -nearest), direction = glm::normalize(nearest);
        const double length = glm::length(nearest), gap = glm::dot(next, direction);
        // No point of the difference lies below `gap` along `direction`. With a gap of 3 and radii
        // 0.5 and 1, the bodies stay apart until they have closed 1.5.
        if (gap > reach) return {false, direction, float(gap - space)};  // a plane separates the shapes
        // Too close to call. The default `reach` of -1 makes HoldsAfter return false, so the pair
        // is compared again.
        if (i > 0 && length - gap <= length * 1e-5) return {};
        simplex.corners[simplex.count++] = next;
        nearest = simplex.Nearest();
        // With no `way`, the whole depth is left for moving: radii of 0.5 each and a depth of 2
        // allow a shift of almost 3.
        if (simplex.count == 4) return {true, glm::vec3(0), float(space + simplex.DepthOfOrigin())};
        if (glm::length(nearest) <= reach) return {true, nearest, float(space)};
    }
    return {};
}

// Counts the edges to the right of the point; an odd number means inside. For a square from 0 to 2
// and the point (1, 1), only the edge at x = 2 counts. Level edges fail the first test, which also
// avoids a division by zero.
bool shapes::FlatContains(const Shape& shape, const glm::vec2& point) {
    bool inside = false;
    for (size_t i = 0, j = shape.points.size() - 1; i < shape.points.size(); j = i++) {
        glm::vec2 a(shape.points[i]), b(shape.points[j]);
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside;
}

bool shapes::FlatOverlap(const Shape& a, const Shape& b) {
    if (a.points.size() < 3 || b.points.size() < 3) return false;
    // Finds a polygon that lies wholly inside the other, where no edges cross. One corner of each
    // is enough for that.
    if (FlatContains(a, glm::vec2(b.points[0])) || FlatContains(b, glm::vec2(a.points[0]))) return true;
    for (size_t i = 0, j = a.points.size() - 1; i < a.points.size(); j = i++)
        for (size_t k = 0, l = b.points.size() - 1; k < b.points.size(); l = k++)
            if (LinesMeet(glm::vec2(a.points[i]), glm::vec2(a.points[j]), glm::vec2(b.points[k]),
                          glm::vec2(b.points[l])))
                return true;
    return false;
}
