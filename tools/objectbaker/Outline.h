// Measures the outline of an object's drawing, and checks that the drawing fits the tiles on which the object stands.
#pragma once

#include "objectbaker/ObjectDrawing.h"

constexpr double TILE = 64;  // the length of a tile's edge, and the height of a wall tile

// Converts grid coordinates to a point in a drawing. On the grid, x runs to the upper right, y to the upper left, z up.
inline Point OnGrid(double x, double y, double z = 0) { return {x - y, -(x + y) / 2 - z}; }

constexpr double COVER_SQUARE = 8;

// Tells which squares of a drawing aren't transparent. A square's side is COVER_SQUARE long. Each hexadecimal digit in
// `rows` stands for four squares side by side.
struct Cover {
    Point corner{};  // the upper left one
    int columns = 0;
    std::string rows;
};

// The convex polygon around some layers of a drawing.
class Outline {
public:
    // Throws a SourceError if the layers show nothing, or don't fit into LARGEST_BOX.
    Outline(const ObjectDrawing& drawing, const std::set<Layer>& layers);

    // The greatest dot product of a direction with any of the outline's points.
    double Reach(Point direction) const;
    Point Least() const { return {-Reach({-1, 0}), -Reach({0, -1})}; }
    Point Greatest() const { return {Reach({1, 0}), Reach({0, 1})}; }
    // Returns the left, top, width and height of a square around the outline. The outline fills at most `share` of the
    // square's width and height. The square is at least `least` wide.
    std::array<double, 4> Square(double share, double least = 0) const;

    std::vector<Point> corners;
    Cover cover;
};

// The tiles that an object takes up while it isn't mirrored. The drawing's origin is the middle of these tiles.
struct Footprint {
    // The corners relative to the drawing's origin. In the game, the first corner is the object's position.
    std::array<Point, 4> Corners() const;
    // Throws a SourceError if the drawing fills too little of the footprint, or sticks out too far.
    void Check(const ObjectDrawing& drawing) const;
    bool operator==(const Footprint&) const = default;

    // On the floor, the width runs along y and the height along x. On a wall, the width runs along x and the height
    // along z.
    int width = 1, height = 1;
    bool isOnWall = false;
};
