/*
 * Chooses where strewn scenery stands and returns its sprites. Strew visits each grove's tiles,
 * lets ChanceAt decide whether and what to plant, and keeps a piece only if its tiles are free and
 * WouldHide finds no tile in use behind it. Kept pieces claim their tiles, so earlier groves and
 * tiles win.
 */
#include "fieldbaker/Groves.h"

#include <cmath>

#include "objectbaker/Pictures.h"

namespace {

struct Planted {
    Scenery scenery;
    glm::dvec2 at;
    double size;
};

// How far a drawing reaches to the sides and upwards, in world units.
glm::dvec2 ReachOf(const ObjectDrawing& drawing) {
    static std::map<const ObjectDrawing*, glm::dvec2> known;
    // The key is the drawing's address, so drawings must stay in place between calls.
    const auto [reach, isNew] = known.try_emplace(&drawing);
    if (isNew) {
        const Outline outline(drawing, {Layer::Body});
        reach->second = glm::dvec2(outline.Greatest().x, -outline.Least().y) / UNITS_IN_WORLD_UNIT;
    }
    return reach->second;
}

bool WouldHide(const Planted& piece, const Tiles& inUse) {
    const glm::dvec2 reach = ReachOf(*piece.scenery.drawing) * piece.size;
    const Tile from = piece.scenery.at;
    // The height in tiles, plus a margin. For 2 world units, 2 / 0.516 is cut to 3, so the search
    // goes 6 tiles back.
    const int depth = int(GridOf({0, reach.y}).x) + 3;
    return std::ranges::any_of(
        TileRect{{from.x - 2, from.y - 2}, {from.x + depth, from.y + depth}}.All(), [&](Tile tile) {
            const glm::dvec2 away = WorldOf(tile.x + 0.5, tile.y + 0.5) - piece.at;
            return away.y > 0 && away.y < reach.y && std::abs(away.x) < reach.x + 0.1 && inUse.contains(tile);
        });
}

// Moves a piece a little off the middle of its tiles, and varies its size.
Planted Plant(Scenery scenery, Tile tile) {
    scenery.at = tile;
    // Shifts the place by at most a quarter of a tile and keeps the size between 0.85 and 1.15.
    // The negative draws can't coincide with those of Strew.
    const auto swing = [&](int draw) { return ChanceAt(tile, draw) - 0.5; };
    return {scenery,
            WorldOf(tile.x + scenery.footprint.height / 2.0 + swing(-1) * 0.5,
                    tile.y + scenery.footprint.width / 2.0 + swing(-2) * 0.5),
            1 + swing(-3) * 0.3};
}

}  // namespace

std::vector<PlacedSprite> Strew(const std::vector<Grove>& groves, const Tiles& inUse) {
    std::vector<Planted> planted;
    Tiles taken = inUse;
    int draw = 0;
    for (const Grove& grove : groves) {
        draw += 2;
        for (const Tile tile : grove.tiles) {
            if (ChanceAt(tile, draw) >= grove.share) continue;
            // The chance is below 1, so the index stays in range: 0.7 with three kinds gives 2.
            const Planted piece =
                Plant(grove.kinds[size_t(ChanceAt(tile, draw + 1) * double(grove.kinds.size()))], tile);
            Tiles covered = piece.scenery.Rect().All();
            const auto isFree = [&](Tile part) { return grove.tiles.contains(part) && !taken.contains(part); };
            if (!std::ranges::all_of(covered, isFree) || WouldHide(piece, inUse)) continue;
            taken.merge(covered);
            planted.push_back(piece);
        }
    }
    // Pieces higher on the screen are farther away and must be drawn first.
    std::ranges::stable_sort(planted, std::greater(), [](const Planted& piece) { return piece.at.y; });

    std::vector<PlacedSprite> pieces;
    // All shadows come before the bodies, so that none darkens a body.
    for (const Layer layer : {Layer::Shadow, Layer::Body})
        for (const auto& [scenery, at, size] : planted)
            if (scenery.drawing->Has(layer))
                pieces.push_back({scenery.drawing->SpriteName(layer), at, glm::dvec2(size * MagnificationOf(layer))});
    return pieces;
}
