/*
 * Converts between grid and world, and reshapes sets of tiles. Roughened builds on Grown, while
 * RectanglesOf cuts a set into rectangles that don't overlap. The sets are sorted by x and then by
 * y, and RectanglesOf relies on this order.
 */
#include "fieldbaker/Tiles.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {
const double HALF_WIDTH = 0.73 * std::sqrt(0.5);  // in world units; a tile is as high as half its width
}

Tiles TileRect::All() const {
    Tiles tiles;
    for (int x = least.x; x <= greatest.x; x++)
        for (int y = least.y; y <= greatest.y; y++) tiles.insert(tiles.end(), {x, y});
    return tiles;
}

// Grid x leads right and up, grid y leads left and up: (1, 0) lies at about (0.52, 0.26).
glm::dvec2 WorldOf(double x, double y) { return glm::dvec2(x - y, (x + y) / 2) * HALF_WIDTH; }
glm::dvec2 GridOf(glm::dvec2 world) { return glm::dvec2(world.y + world.x / 2, world.y - world.x / 2) / HALF_WIDTH; }

Tiles Grown(const Tiles& tiles, int distance) {
    const int reach = std::abs(distance);
    Tiles disc = TileRect{{-reach, -reach}, {reach, reach}}.All();
    // The added 1 makes the disc rounder: for distance 2 the limit is 5, so (2,1) is in and (2,2)
    // is out.
    std::erase_if(disc, [&](Tile step) { return step.x * step.x + step.y * step.y > reach * reach + 1; });
    Tiles grown = tiles;
    for (const Tile tile : tiles)
        for (const Tile step : disc) {
            const Tile near{tile.x + step.x, tile.y + step.y};
            if (distance > 0) grown.insert(near);
            if (distance < 0 && !tiles.contains(near)) grown.erase(tile);
        }
    return grown;
}

Tiles Roughened(const Tiles& tiles, double amount) {
    const auto swing = [&](int at) {
        return int(std::lround(amount * (0.7 * std::sin(at * 0.31) + 0.3 * std::sin(at * 0.83 + 2))));
    };
    // Grows first, because the shifts can also bring in tiles outside the old outline.
    Tiles rough = Grown(tiles, int(std::ceil(amount)));
    std::erase_if(rough,
                  [&](Tile tile) { return !tiles.contains({tile.x + swing(tile.y), tile.y + swing(tile.x + 7)}); });
    return rough;
}

std::vector<TileRect> RectanglesOf(Tiles tiles) {
    std::vector<TileRect> rectangles;
    while (!tiles.empty()) {
        auto& [least, greatest] = rectangles.emplace_back(*tiles.begin(), *tiles.begin());
        while (tiles.contains({least.x, greatest.y + 1})) greatest.y++;
        // A new column must be filled over the whole height. The tiles (0,0), (0,1) and (1,0) give
        // two rectangles, because (1,1) is missing.
        while (std::ranges::includes(tiles, TileRect{{greatest.x + 1, least.y}, {greatest.x + 1, greatest.y}}.All()))
            greatest.x++;
        for (const Tile tile : rectangles.back().All()) tiles.erase(tile);
    }
    return rectangles;
}

double ChanceAt(Tile tile, int draw) {
    uint32_t bits = uint32_t(tile.x) * 0x9E3779B1u ^ uint32_t(tile.y) * 0x85EBCA77u ^ uint32_t(draw + 1) * 0xC2B2AE3Du;
    for (const uint32_t factor : {0x7FEB352Du, 0x846CA68Bu}) bits = (bits ^ bits >> 15) * factor;
    // Keeps the upper 24 bits, so the greatest result is just below 1.
    return (bits >> 8) / double(1 << 24);
}
