/*
 * Measures a drawing by painting a small sketch of it and looking for visible pixels. The ends of
 * the pixel rows give up to 16 corners of a convex polygon, and the same sketch gives a mask of
 * squares. Reach, and with it Square, works from the corners alone. Footprint::Check compares such
 * an outline with the edges of the tiles, in directions that turn a dot product into a distance on
 * the grid.
 */
#include "objectbaker/Outline.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <numbers>

#include "artbaker/Painting.h"

namespace {

constexpr int SKETCH_STEP = 4;  // how many units of the drawing one pixel of a sketch covers
constexpr int LEAST_ALPHA = 20;
constexpr int DIRECTIONS = 16;

Picture Sketch(const ObjectDrawing& drawing, const std::set<Layer>& layers) {
    const auto [left, top, width, height] = LARGEST_BOX;
    return Paint(drawing.Draw(layers, {LARGEST_BOX, int(width) / SKETCH_STEP, int(height) / SKETCH_STEP}));
}

// The first and the last visible point in each row of a sketch.
std::vector<Point> RowEnds(const Picture& sketch, const ObjectDrawing& drawing) {
    const auto [left, top, width, height] = LARGEST_BOX;
    std::vector<Point> ends;
    for (int y = 0; y < sketch.height; y++) {
        int first = 0, last = sketch.width - 1;
        while (first <= last && sketch.At(first, y)[3] < LEAST_ALPHA) first++;
        while (first <= last && sketch.At(last, y)[3] < LEAST_ALPHA) last--;
        if (first > last) continue;
        // A visible pixel on the border means that the box may have cut off part of the drawing.
        if (first == 0 || y == 0 || last == sketch.width - 1 || y == sketch.height - 1) drawing.Fail("it is too large");
        // Pixels between the ends can't be corners of a convex polygon. The points are pixel
        // centres: pixel 100 in a row lies at x = -400 + 100.5 * 4 = 2.
        for (const int x : {first, last})
            ends.push_back(Point(left, top) + Point(x + 0.5, y + 0.5) * double(SKETCH_STEP));
    }
    if (ends.empty()) drawing.Fail("one of its layers shows nothing");
    return ends;
}

Cover CoverOf(const Picture& sketch) {
    constexpr int SIDE = int(COVER_SQUARE) / SKETCH_STEP;
    const Area shown = VisibleArea(sketch);
    // `right` and `bottom` are exclusive. As SIDE is 2, visible pixels 5 to 10 lie in columns 2 to
    // 5, so `right` is 6.
    const int left = shown.x / SIDE, top = shown.y / SIDE, right = (shown.x + shown.width - 1) / SIDE + 1,
              bottom = (shown.y + shown.height - 1) / SIDE + 1;
    const auto shows = [&](int column, int row) {
        for (int i = 0; i < SIDE * SIDE; i++)
            if (sketch.At(column * SIDE + i % SIDE, row * SIDE + i / SIDE)[3] >= LEAST_ALPHA) return true;
        return false;
    };
    Cover cover{.corner = Point(LARGEST_BOX[0], LARGEST_BOX[1]) + Point(left, top) * COVER_SQUARE,
                .columns = right - left};
    for (int row = top; row < bottom; row++)
        for (int column = left; column < right; column += 4) {
            int digit = 0;
            // The leftmost square is the highest bit. Squares past the right end count as 0 and
            // aren't read, since they may lie outside the sketch. With six columns, the squares
            // 110110 become "d8".
            for (int i = 0; i < 4; i++) digit = digit * 2 + (column + i < right && shows(column + i, row));
            cover.rows += "0123456789abcdef"[digit];
        }
    return cover;
}

Point Farthest(const std::vector<Point>& points, Point direction) {
    return std::ranges::max(points, {}, [&](Point point) { return glm::dot(point, direction); });
}

}  // namespace

Outline::Outline(const ObjectDrawing& drawing, const std::set<Layer>& layers) {
    const Picture sketch = Sketch(drawing, layers);
    const std::vector<Point> ends = RowEnds(sketch, drawing);
    cover = CoverOf(sketch);
    for (int i = 0; i < DIRECTIONS; i++) {
        const double angle = 2 * std::numbers::pi * i / DIRECTIONS;
        const Point corner = Farthest(ends, {std::cos(angle), std::sin(angle)});
        if (!std::ranges::count(corners, corner)) corners.push_back(corner);
    }
}

// The direction isn't normalised, so the result grows with its length. Check relies on this.
double Outline::Reach(Point direction) const { return glm::dot(Farthest(corners, direction), direction); }

// A 44 by 88 outline with a share of 0.88 gets a side of 88 / 0.88 = 100, and lies in the middle.
std::array<double, 4> Outline::Square(double share, double least) const {
    const Point size = Greatest() - Least(), middle = Least() + size / 2.0;
    const double side = std::max({size.x / share, size.y / share, least});
    return {middle.x - side / 2, middle.y - side / 2, side, side};
}

// On the floor, 2 by 1 tiles have their first corner at OnGrid(-32, -64), which is (32, 48), the
// lowest of the four.
std::array<Point, 4> Footprint::Corners() const {
    const double across = width * TILE / 2, along = height * TILE / 2;
    if (isOnWall)
        return {OnGrid(-across, 0, -along), OnGrid(across, 0, -along), OnGrid(across, 0, along),
                OnGrid(-across, 0, along)};
    return {OnGrid(-along, -across), OnGrid(along, -across), OnGrid(along, across), OnGrid(-along, across)};
}

void Footprint::Check(const ObjectDrawing& drawing) const {
    constexpr double MOST_BARE = 0.4, MOST_OVER = 0.3;  // tiles
    constexpr double LEAST_SPAN = 2.0 / 3;              // minimum width, as a fraction of the tiles' width
    const std::string tiles = "its " + std::to_string(width) + " by " + std::to_string(height) + " tiles";
    const Outline outline(drawing, {Layer::Shadow, Layer::Body, Layer::Over});

    // Objects on the floor are checked only at their two front edges, since their height covers the back ones.
    struct Edge {
        const char* name;
        Point direction;
        int tiles;
    };
    const std::vector<Edge> edges =
        isOnWall ? std::vector<Edge>{{"left", {-1, 0}, width},
                                     {"right", {1, 0}, width},
                                     {"lower", {0.5, 1}, height},
                                     {"upper", {-0.5, -1}, height}}
                 : std::vector<Edge>{{"lower left", {-0.5, 1}, height}, {"lower right", {0.5, 1}, width}};
    for (const Edge& edge : edges) {
        // On the floor, (-0.5, 1) turns the point OnGrid(x, y) into -x, and (0.5, 1) turns it into
        // -y. With two tiles, the edge is 1 tile from the middle, so a reach of 80 units gives 1 -
        // 1.25 = -0.25, which is still allowed.
        const double gap = edge.tiles / 2.0 - outline.Reach(edge.direction) / TILE;
        const std::string where = Rounded(std::abs(gap), 2) + " tiles at the " + edge.name + " edge";
        if (gap < -MOST_OVER) drawing.Fail("it sticks out of " + tiles + " by " + where);
        if (gap > MOST_BARE && edge.tiles > 1) drawing.Fail("it doesn't fill " + tiles + ": bare for " + where);
    }
    if (isOnWall || width * height == 1) return;
    // From the left corner to the right one, floor tiles span (width + height) * TILE. For 2 by 1
    // tiles that is 192 units, of which the drawing must span about 128.
    const double span = (outline.Greatest().x - outline.Least().x) / ((width + height) * TILE);
    if (span < LEAST_SPAN)
        drawing.Fail("it doesn't fill " + tiles + ": it spans " + Rounded(span * 100, 0) + " percent");
}
