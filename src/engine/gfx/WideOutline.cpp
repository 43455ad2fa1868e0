#include "engine/gfx/WideOutline.h"

#include <glm/glm.hpp>

namespace {

// A widened shape. It has a strip along each edge of the original shape, and a wedge at each outer corner. All these
// parts have the same winding, so places where they overlap are filled, too.
class Widened {
public:
    Widened(FT_Outline& shape, float radius)
        : radius(FT_Outline_Get_Orientation(&shape) == FT_ORIENTATION_POSTSCRIPT ? -radius : radius),
          step(std::min(0.5f, std::sqrt(8 * Tolerance / radius))) {
        const FT_Outline_Funcs steps{MoveTo, LineTo, ConicTo, CubicTo, 0, 0};
        FT_Outline_Decompose(&shape, &steps, this);
        EndContour();
    }

    // Replaces the shape with the widened one.
    void Replace(FT_Library library, FT_Outline& shape) const {
        FT_Outline made;
        if (points.empty() || points.size() > size_t(INT16_MAX) ||
            FT_Outline_New(library, FT_UInt(points.size()), FT_Int(ends.size()), &made) != 0)
            return;
        std::ranges::copy(points, made.points);
        std::ranges::copy(ends, made.contours);
        std::fill_n(made.tags, points.size(), char(FT_CURVE_TAG_ON));
        made.flags |= shape.flags & FT_OUTLINE_REVERSE_FILL;
        FT_Outline_Done(library, &shape);
        shape = made;
    }

private:
    // Edges are at least `Shortest` long and at most `Tolerance` away from their curve, in 64ths of a pixel.
    static constexpr float Shortest = 0.5f, Tolerance = 2;

    struct Edge {
        glm::vec2 normal;  // points to the left, as seen along the edge
        float length;
    };

    static glm::vec2 Read(const FT_Vector* point) { return {float(point->x), float(point->y)}; }
    static int MoveTo(const FT_Vector* to, void* self) {
        static_cast<Widened*>(self)->EndContour();
        return LineTo(to, self);
    }
    static int LineTo(const FT_Vector* to, void* self) {
        static_cast<Widened*>(self)->Add(Read(to));
        return 0;
    }
    static int ConicTo(const FT_Vector* control, const FT_Vector* to, void* self) {
        auto& me = *static_cast<Widened*>(self);
        const glm::vec2 a = me.contour.back(), b = Read(control), c = Read(to);
        const int count = 1 + int(std::sqrt(glm::length(a - 2.0f * b + c) / (4 * Tolerance)));
        for (int i = 1; i <= count; ++i) {
            const float t = float(i) / float(count);
            me.Add(glm::mix(glm::mix(a, b, t), glm::mix(b, c, t), t));
        }
        return 0;
    }
    static int CubicTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* self) {
        auto& me = *static_cast<Widened*>(self);
        const glm::vec2 a = me.contour.back(), b = Read(first), c = Read(second), d = Read(to);
        const float bend = std::max(glm::length(a - 2.0f * b + c), glm::length(b - 2.0f * c + d));
        const int count = 1 + int(std::sqrt(bend / Tolerance));
        for (int i = 1; i <= count; ++i) {
            const float t = float(i) / float(count);
            const glm::vec2 middle = glm::mix(b, c, t);
            me.Add(glm::mix(glm::mix(glm::mix(a, b, t), middle, t), glm::mix(middle, glm::mix(c, d, t), t), t));
        }
        return 0;
    }

    void Add(glm::vec2 point) {
        if (contour.empty() || glm::distance(contour.back(), point) > Shortest) contour.push_back(point);
    }
    void Put(glm::vec2 point) {
        const auto round = [](float value) { return FT_Pos(value + std::copysign(0.5f, value)); };
        points.push_back({round(point.x), round(point.y)});
    }

    void EndContour() {
        while (contour.size() > 1 && glm::distance(contour.back(), contour.front()) <= Shortest) contour.pop_back();
        const size_t count = contour.size();
        const auto edgeFrom = [&](size_t i) {
            const glm::vec2 along = contour[(i + 1) % count] - contour[i];
            const float length = glm::length(along);
            return Edge{glm::vec2(-along.y, along.x) / length, length};
        };
        if (count > 1) {
            Edge before = edgeFrom(count - 1);
            for (size_t i = 0; i < count; ++i) {
                const Edge after = edgeFrom(i);
                AddCorner(contour[i], before, after);
                before = after;
            }
            ends.push_back(short(points.size() - 1));
        }
        contour.clear();
    }

    void AddCorner(glm::vec2 corner, const Edge& before, const Edge& after) {
        const float sine = before.normal.x * after.normal.y - before.normal.y * after.normal.x;
        const float cosine = glm::dot(before.normal, after.normal);
        const bool isInner = sine * radius > 0;
        // One point is enough at an inner corner between long edges, and at a slight outer corner.
        const float room = std::min(before.length, after.length) / 2;
        if (isInner ? sine * radius <= room * (1 + cosine) : cosine > 1 - step * step / 2)
            return Put(corner + (before.normal + after.normal) * (radius / (1 + cosine)));
        if (isInner) {
            Put(corner + before.normal * radius);
            Put(corner);
            return Put(corner + after.normal * radius);
        }
        const float angle = -std::copysign(std::atan2(std::abs(sine), cosine), radius);  // also correct for a U-turn
        const int count = 1 + int(std::abs(angle) / step);
        const float c = std::cos(angle / float(count)), s = std::sin(angle / float(count));
        glm::vec2 arm = before.normal * radius;
        Put(corner + arm);
        for (int i = 1; i < count; ++i) {
            arm = {c * arm.x - s * arm.y, s * arm.x + c * arm.y};
            Put(corner + arm);
        }
        Put(corner + after.normal * radius);
    }

    const float radius;  // how far the shape grows to the left of its path; negative: to the right
    const float step;    // the angle between the points of an arc
    std::vector<glm::vec2> contour;
    std::vector<FT_Vector> points;
    std::vector<short> ends;
};

}  // namespace

void Widen(FT_Library library, FT_Outline& shape, float distance) { Widened(shape, distance).Replace(library, shape); }
