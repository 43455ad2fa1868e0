// Builds the meshes of field sprites. For the order of a Quad's corners, see VtKit2dFieldSprite.h.
#pragma once

#include "engine/gfx/SpriteCollection.h"

namespace FieldSpriteGeometry {

using Quad = std::array<glm::vec3, 4>;

struct Size {
    int numVertices, numIndices;
};
// The size of the mesh for numTiles.x columns and numTiles.y rows of tiles. A part of a tile counts as a whole one.
Size GetCustomSpriteGeomDesc(glm::vec2 numTiles);
// Sets the vertices and uvs of the tiles, row by row. The last column and row show as much of the picture as fits.
void SetCustomRectSpriteGeom(const Quad& rectPoints, glm::vec2 numTiles, glm::vec2 flipScale,
                             const SpriteDefinition& sprite, Mesh& mesh);
void SetCustomSpriteIndices(glm::vec2 numTiles, Mesh& mesh);

// Sets the vertices and uvs of a nine-sliced sprite. A sprite that isn't a plain rectangle shows nothing.
void SetCustomSlicedSpriteGeom(const Quad& rectPoints, glm::vec4 boarder, glm::vec2 flipScale,
                               const SpriteDefinition& sprite, Mesh& mesh);
void SetSlicedSpriteIndices(bool boarderOnly, Mesh& mesh);

// Splits an edge at the distance `left` from p0 and at the distance `right` from p1. Returns p0, the two new points and
// p1. If the edge is too short, both new points are in the edge's middle.
Quad SplitPosWidthBoarder(glm::vec3 p0, glm::vec3 p1, float left, float right);
// The points at which two lines come closest, one on each line; none for parallel lines.
std::optional<std::pair<glm::vec3, glm::vec3>> ClosestPointsOnTwoLines(glm::vec3 linePoint1, glm::vec3 lineVec1,
                                                                       glm::vec3 linePoint2, glm::vec3 lineVec2);
// Where two lines meet; none for lines that are parallel or don't lie in one plane.
std::optional<glm::vec3> LineLineIntersection(glm::vec3 linePoint1, glm::vec3 lineVec1, glm::vec3 linePoint2,
                                              glm::vec3 lineVec2);

}  // namespace FieldSpriteGeometry
