// The place of a tile on the field's grid.
#pragma once

#include <compare>

#include "engine/base/Geometry.h"
#include "engine/base/Type.h"

struct TileCoord {
    // Left walls run along the x axis, and right walls along the y axis.
    enum class eWallKind : int32_t { None = 0, Left = 1, Right = 2 };
    static const TileCoord zero;

    int32_t x = 0;
    int32_t y = 0;
    RECORD_TYPE(TileCoord)

    // Compares by x, then by y.
    auto operator<=>(const TileCoord&) const = default;
    bool Equals(TileCoord other) const { return *this == other; }
    int CompareTo(TileCoord other) const { return (*this > other) - (*this < other); }

    TileCoord Add(TileCoord other) const { return {x + other.x, y + other.y}; }
    TileCoord Sub(TileCoord other) const { return {x - other.x, y - other.y}; }
    // The distance to another tile, and the square of that distance.
    float Magnitude(TileCoord other) const;
    int32_t SqrMagnitude(TileCoord other) const;

    // Swaps coordinates between two opposite corners of a rectangle, so that `min` has the lower x and y, and `max` the
    // higher ones.
    static void MinMax(TileCoord& min, TileCoord& max);
    // Takes two opposite corners of a wall, and sets `mid0` and `mid1` to the other two.
    static eWallKind GetWallKind(TileCoord start, TileCoord end, TileCoord& mid0, TileCoord& mid1);

    glm::vec2 GetVector2() const { return {float(x), float(y)}; }
    // Sets the coordinate, truncating toward zero.
    void SetVector2(const glm::vec2& v);
    std::string ToString() const;
};

inline constexpr TileCoord TileCoord::zero{};

struct TileCoord3 {
    int32_t x = 0, y = 0, z = 0;
};

// The place of a tile in the grid's array: its coordinate minus the grid's start.
struct ArrayCoord {
    static const ArrayCoord zero;

    constexpr ArrayCoord() = default;
    constexpr ArrayCoord(int32_t px, int32_t py) : x(px), y(py) {}
    ArrayCoord(TileCoord coord, TileCoord startCoord) : x(coord.x - startCoord.x), y(coord.y - startCoord.y) {}
    bool operator==(const ArrayCoord&) const = default;
    int32_t SqrMagnitude(ArrayCoord other) const { return TileCoord{x, y}.SqrMagnitude({other.x, other.y}); }

    int32_t x = 0, y = 0;
};

inline constexpr ArrayCoord ArrayCoord::zero{};
