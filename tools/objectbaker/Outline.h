// What a drawing covers on the screen, and whether that suits the tiles that it stands on.
#pragma once

#include "objectbaker/ObjectDrawing.h"

constexpr double TILE = 64;  // the length of a tile's edge, and the height of a wall tile

// The point of a drawing for a place on the grid: x runs to the upper right, y to the upper left, z up.
inline Point OnGrid(double x, double y, double z = 0) { return {x - y, -(x + y) / 2 - z}; }

constexpr double COVER_SQUARE = 8;

// Which squares of a drawing show anything. In each row, a hexadecimal digit stands for four squares, from the left.
struct Cover {
    Point corner{};  // the upper left one
    int columns = 0;
    std::string rows;
};

// The convex polygon around some layers of a drawing.
class Outline {
public:
    // Throws a SourceError when the layers show nothing, or don't fit into the largest box.
    Outline(const ObjectDrawing& drawing, const std::set<Layer>& layers);

    // The greatest dot product of a direction with any of the outline's points.
    double Reach(Point direction) const;
    Point Least() const { return {-Reach({-1, 0}), -Reach({0, -1})}; }
    Point Greatest() const { return {Reach({1, 0}), Reach({0, 1})}; }
    // The square frame around the outline: left, top, width, height. The outline fills at most `share` of a side.
    std::array<double, 4> Square(double share, double least = 0) const;

    std::vector<Point> corners;
    Cover cover;
};

// The tiles of an object that is not flipped. The drawing's origin is their middle.
struct Footprint {
    // The corners relative to the origin, beginning with the one at which the game places the object.
    std::array<Point, 4> Corners() const;
    // Throws a SourceError if the drawing fills too little of the footprint, or sticks out too far.
    void Check(const ObjectDrawing& drawing) const;
    bool operator==(const Footprint&) const = default;

    // On the floor the width runs along y and the height along x. On a wall the width runs along x.
    int width = 1, height = 1;
    bool isOnWall = false;
};
