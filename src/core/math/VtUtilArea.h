// Whether a placed object fits into an area of floor or wall. A floor is a rectangle of tiles. On a wall, each row of
// tiles is shifted by one tile from the row below it. Start and end tiles are inclusive.
#pragma once

#include <glm/glm.hpp>

namespace VtUtil {

struct TileArea {
    bool isWall = false;
    glm::ivec2 start{0}, end{0};
};

bool CheckInArea(const TileArea& area, glm::ivec2 start, glm::ivec2 end);
// Whether the area contains the whole object, which is given by its start tile and size.
bool CheckInArea(const TileArea& area, bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth,
                 int placeHeight);
// The last tile that an object covers.
glm::ivec2 GetFootprintEnd(bool isOnWall, bool isFlipped, glm::ivec2 start, int placeWidth, int placeHeight);
// Whether `point` is on the wall. If isEndPoint is true, the wall's far edge counts as well.
bool CheckInWall(bool isLeftWall, glm::ivec2 areaStart, glm::ivec2 areaEnd, glm::ivec2 point, bool isEndPoint);

}  // namespace VtUtil
