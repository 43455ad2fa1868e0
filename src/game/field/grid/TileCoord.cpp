/*
 * Does the arithmetic of grid coordinates: distances, ordered corners, wall directions and
 * conversion from floats.
 */
#include "game/field/grid/TileCoord.h"

#include <cmath>

#include "engine/base/Format.h"

DESCRIBE(TileCoord, void, FIELD(x), FIELD(y))

float TileCoord::Magnitude(TileCoord other) const { return std::sqrt(float(SqrMagnitude(other))); }

int32_t TileCoord::SqrMagnitude(TileCoord other) const {
    const TileCoord step = Sub(other);
    return step.x * step.x + step.y * step.y;
}

void TileCoord::MinMax(TileCoord& min, TileCoord& max) {
    if (min.x > max.x) std::swap(min.x, max.x);
    if (min.y > max.y) std::swap(min.y, max.y);
}

TileCoord::eWallKind TileCoord::GetWallKind(TileCoord start, TileCoord end, TileCoord& mid0, TileCoord& mid1) {
    TileCoord min = start, max = end;
    MinMax(min, max);
    // A wall's height runs along the grid's diagonal, and the rest is its length. From (0, 0) to
    // (5, 3), the diagonal is 3, so mid0 is (3, 3) and mid1 is (2, 0). As mid0 hasn't reached x =
    // 5, the wall runs along x and is a left one.
    const int32_t diagonal = std::min(max.x - min.x, max.y - min.y);
    mid0 = min.Add({diagonal, diagonal});
    mid1 = max.Sub({diagonal, diagonal});
    // One of the two corners must be the lowest in both x and y. Corners such as (5, 0) and (0, 3)
    // form no wall, though mid0 and mid1 are set all the same.
    if (start != min && end != min) return eWallKind::None;
    return mid0.x == max.x ? eWallKind::Right : eWallKind::Left;
}

void TileCoord::SetVector2(const glm::vec2& v) {
    const auto truncate = [](float value) {
        // Converting NaN or an out-of-range float to an integer is undefined in C++, hence the
        // zero and the clamp. The clamp uses double because float can't hold INT32_MAX exactly.
        return std::isnan(value) ? 0 : int32_t(std::clamp<double>(value, INT32_MIN, INT32_MAX));
    };
    *this = {truncate(v.x), truncate(v.y)};
}

std::string TileCoord::ToString() const { return Format("x={0},y={1}", x, y); }
