// Whether an object fits into a part of the field. Floors are rectangles of tiles; walls are bands that rise one tile
// across for every tile along. Starts and ends are tiles that belong to the area or the object.
#pragma once

#include <glm/glm.hpp>

namespace VtUtil {

struct TileArea {
    bool isWall = false;
    glm::ivec2 start{0}, end{0};
};

bool CheckInArea(const TileArea& area, glm::ivec2 start, glm::ivec2 end);
// An object by where it starts and how large it is.
bool CheckInArea(const TileArea& area, bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth,
                 int placeHeight);
// The last tile that such an object covers.
glm::ivec2 GetFootprintEnd(bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth, int placeHeight);
// A point of a wall; the far edge belongs to the wall for the end points of objects only.
bool CheckInWall(bool isLeftWall, glm::ivec2 areaStart, glm::ivec2 areaEnd, glm::ivec2 point, bool isEndPoint);

}  // namespace VtUtil
