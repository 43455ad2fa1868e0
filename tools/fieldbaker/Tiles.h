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

// A rectangle of tiles, both corners included.
struct TileRect {
    Tiles All() const;
    Tile least, greatest;
};

// Convert a place on the grid, counted in tiles, to its world position and back.
glm::dvec2 WorldOf(double x, double y);
glm::dvec2 GridOf(glm::dvec2 world);

// Adds all tiles within `distance` of the given tiles. If `distance` is negative, removes tiles from the edge instead.
Tiles Grown(const Tiles& tiles, int distance);
// Makes the outline uneven, by up to this many tiles.
Tiles Roughened(const Tiles& tiles, double amount);
// A small number of rectangles that together cover exactly these tiles.
std::vector<TileRect> RectanglesOf(Tiles tiles);

// A random number from 0 up to 1. The same arguments give the same number in every build.
double ChanceAt(Tile tile, int draw);
