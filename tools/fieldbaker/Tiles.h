// Sets of tiles, and where tiles lie in the world.
#pragma once

#include <glm/vec2.hpp>
#include <set>
#include <vector>

struct Tile {
    int x = 0, y = 0;
    auto operator<=>(const Tile&) const = default;
};
using Tiles = std::set<Tile>;

// Both corners belong to it.
struct TileRect {
    Tiles All() const;
    Tile least, greatest;
};

// The world position of a place on the grid, counted in tiles, and the way back.
glm::dvec2 WorldOf(double x, double y);
glm::dvec2 GridOf(glm::dvec2 world);

// With all tiles at most that far from them; a negative distance takes as much off their edge.
Tiles Grown(const Tiles& tiles, int distance);
// With an outline that swings in and out by up to so many tiles.
Tiles Roughened(const Tiles& tiles, double amount);
// Few rectangles that together cover exactly these tiles.
std::vector<TileRect> RectanglesOf(Tiles tiles);

// From 0 up to 1, and the same in every build.
double ChanceAt(Tile tile, int draw);
