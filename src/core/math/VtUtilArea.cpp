/*
 * Tests whether an object lies within a floor or wall area by checking only its start and end
 * tiles. GetFootprintEnd derives the end tile from the object's size, and CheckInWall handles the
 * slanted rows.
 */
#include "core/math/VtUtilArea.h"

namespace VtUtil {

bool CheckInArea(const TileArea& area, glm::ivec2 start, glm::ivec2 end) {
    if (area.isWall) {
        // The longer side of the area tells which way the wall runs.
        glm::ivec2 extent = area.end - area.start;
        bool isLeftWall = extent.y < extent.x;
        return CheckInWall(isLeftWall, area.start, area.end, start, false) &&
               CheckInWall(isLeftWall, area.start, area.end, end, true);
    }
    auto holds = [&](glm::ivec2 tile) {
        return glm::all(glm::lessThanEqual(area.start, tile)) && glm::all(glm::lessThanEqual(tile, area.end));
    };
    return holds(start) && holds(end);
}

bool CheckInArea(const TileArea& area, bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth,
                 int placeHeight) {
    return CheckInArea(area, start, GetFootprintEnd(isOnWall, isFlipped, start, placeWidth, placeHeight));
}

// Width 3 and height 2 from (0, 0) end at (1, 2) on a floor, but at (4, 1) on a wall, one past the
// top row's last tile (3, 1). CheckInWall's isEndPoint allows for this.
glm::ivec2 GetFootprintEnd(bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth, int placeHeight) {
    glm::ivec2 size =
        isOnWall ? glm::ivec2(placeWidth + placeHeight, placeHeight) : glm::ivec2(placeHeight, placeWidth);
    if (isFlipped) std::swap(size.x, size.y);
    return start + size - 1;
}

bool CheckInWall(bool isLeftWall, glm::ivec2 areaStart, glm::ivec2 areaEnd, glm::ivec2 point, bool isEndPoint) {
    // Walls are slanted on the grid: each row begins one tile further than the row below it. point[along] is the row,
    // and point[across] is the place in the row.
    int along = isLeftWall ? 1 : 0, across = 1 - along;
    if (point[along] < areaStart[along] || point[along] > areaEnd[along]) return false;
    // On a left wall from (0, 0) to (4, 1), row 0 holds x from 0 to 2, and row 1 holds 1 to 3.
    return point[across] >= areaStart[across] + point[along] - areaStart[along] &&
           point[across] < areaEnd[across] + point[along] - areaEnd[along] + isEndPoint;
}

}  // namespace VtUtil
