/*
 * Fills a mesh for a sprite spread over a quad, either in repeated tiles or cut into nine slices.
 * For each way one function sets the vertices and uvs and another the triangles, and both rely on
 * the same layout: four vertices per tile, or a grid of four by four shared points. The triangles
 * of tiles also need the same numTiles as their vertices. SplitPosWidthBoarder and
 * ClosestPointsOnTwoLines place the points of the grid.
 */
#include "game/field/sprites/FieldSpriteGeometry.h"

namespace FieldSpriteGeometry {

namespace {

// Rounds a tile count up, and limits it, since every tile takes memory.
int WholeTiles(float count) {
    constexpr float most = 512;
    // 2.3 tiles become 3, while zero, negative and NaN counts give none. The limit comes before
    // the conversion, as a float too large for an int has no defined result.
    return count > 0 ? int(std::ceil(std::min(count, most))) : 0;
}

bool IsRectangle(const SpriteDefinition& sprite) {
    return sprite.positions.size() == 4 && sprite.uvs.size() == 4 && !sprite.complex;
}

// The uvs at which the picture begins and ends.
std::pair<glm::vec2, glm::vec2> GetUvCorners(const SpriteDefinition& sprite, glm::vec2 flipScale) {
    if (sprite.uvs.size() < 4) return {};
    const size_t first = (flipScale.x < 0 ? 1 : 0) + (flipScale.y < 0 ? 2 : 0);
    return {sprite.uvs[first], sprite.uvs[3 - first]};
}

}  // namespace

Size GetCustomSpriteGeomDesc(glm::vec2 numTiles) {
    const int count = WholeTiles(numTiles.x) * WholeTiles(numTiles.y);
    return {count * 4, count * 6};
}

void SetCustomRectSpriteGeom(const Quad& rectPoints, glm::vec2 numTiles, glm::vec2 flipScale,
                             const SpriteDefinition& sprite, Mesh& mesh) {
    const auto pointAt = [&](int column, int row) {
        // The limit of 1 ends a partial last tile at the quad's edge: for 2.5 columns the tile
        // borders lie at 0, 0.4, 0.8 and 1 of the width, not at 1.2.
        const glm::vec2 part = glm::min(glm::vec2(column, row) / numTiles, 1.0f);
        return glm::mix(glm::mix(rectPoints[0], rectPoints[2], part.y), glm::mix(rectPoints[1], rectPoints[3], part.y),
                        part.x);
    };
    const auto [a, whole] = GetUvCorners(sprite, flipScale);
    const bool isTurned = sprite.uvs.size() >= 2 && sprite.uvs[0].x == sprite.uvs[1].x;
    mesh.vertices.clear();
    mesh.uvs.clear();
    for (int row = 0; row < WholeTiles(numTiles.y); ++row) {
        for (int column = 0; column < WholeTiles(numTiles.x); ++column) {
            mesh.vertices.insert(mesh.vertices.end(), {pointAt(column, row), pointAt(column + 1, row),
                                                       pointAt(column, row + 1), pointAt(column + 1, row + 1)});
            const glm::vec2 shown = glm::min(numTiles - glm::vec2(column, row), 1.0f);
            // In a turned picture the tile's columns run along v, so its shown width cuts v
            // instead of u, and the first and last uv change places.
            const glm::vec2 c = glm::mix(a, whole, isTurned ? glm::vec2(shown.y, shown.x) : shown);
            mesh.uvs.insert(mesh.uvs.end(), {isTurned ? c : a, {c.x, a.y}, {a.x, c.y}, isTurned ? a : c});
        }
    }
}

void SetCustomSpriteIndices(glm::vec2 numTiles, Mesh& mesh) {
    std::vector<int32_t>& indices = mesh.Triangles();
    indices.clear();
    for (int v = 0, end = GetCustomSpriteGeomDesc(numTiles).numVertices; v < end; v += 4)
        indices.insert(indices.end(), {v, v + 3, v + 1, v + 2, v + 3, v});
}

void SetCustomSlicedSpriteGeom(const Quad& rectPoints, glm::vec4 boarder, glm::vec2 flipScale,
                               const SpriteDefinition& sprite, Mesh& mesh) {
    std::vector<glm::vec3>& grid = mesh.vertices;
    grid.assign(16, glm::vec3(0));
    mesh.uvs.assign(16, glm::vec2(0));
    if (!IsRectangle(sprite)) return;

    const float width = sprite.positions[1].x - sprite.positions[0].x,
                height = sprite.positions[2].y - sprite.positions[0].y;
    const auto splitEdge = [&](glm::vec3 from, glm::vec3 to, glm::vec2 borders, size_t first, size_t step) {
        const Quad points = SplitPosWidthBoarder(from, to, borders.x, borders.y);
        for (size_t i = 0; i < 4; ++i) grid[first + i * step] = points[i];
    };
    // Borders are fractions of the sprite's own size, so they don't stretch with the quad: 0.25 of
    // a sprite 2 wide is 0.5, on a quad of width 4 or 10.
    const glm::vec2 across = glm::vec2(boarder.x, boarder.y) * width, along = glm::vec2(boarder.z, boarder.w) * height;
    splitEdge(rectPoints[0], rectPoints[2], across, 0, 1);
    splitEdge(rectPoints[1], rectPoints[3], across, 12, 1);
    splitEdge(rectPoints[0], rectPoints[1], along, 0, 4);
    splitEdge(rectPoints[2], rectPoints[3], along, 3, 4);
    // Each inner point lies where the line through its row's end points meets the line through its
    // column's, so skewed quads work too. Row 4 and column 1 give point 5.
    for (const size_t row : {4, 8})
        for (const size_t column : {1, 2})
            if (const auto closest = ClosestPointsOnTwoLines(grid[row], grid[row + 3] - grid[row], grid[column],
                                                             grid[12 + column] - grid[column]))
                grid[row + column] = closest->first;

    const auto [a, c] = GetUvCorners(sprite, flipScale);
    const float u[4] = {0, boarder.x, 1 - boarder.y, 1}, v[4] = {0, boarder.z, 1 - boarder.w, 1};
    for (size_t i = 0; i < 16; ++i) mesh.uvs[i] = glm::mix(a, c, glm::vec2(u[i % 4], v[i / 4]));
}

void SetSlicedSpriteIndices(bool boarderOnly, Mesh& mesh) {
    std::vector<int32_t>& indices = mesh.Triangles();
    indices.clear();
    const auto addCell = [&](int v) { indices.insert(indices.end(), {v, v + 4, v + 1, v + 1, v + 4, v + 5}); };
    // A cell is named by its lowest point; 3 and 7 end a row, so no cell starts there. Cell 5 is
    // the middle, which makes 48 indices without it and 54 with it.
    for (const int corner : {0, 1, 2, 4, 6, 8, 9, 10}) addCell(corner);
    if (!boarderOnly) addCell(5);
}

Quad SplitPosWidthBoarder(glm::vec3 p0, glm::vec3 p1, float left, float right) {
    const float length = glm::distance(p0, p1);
    // The check for 0 guards the division below, since an edge without length passes the first
    // test when both borders are 0.
    if (left + right > length || length == 0) return {p0, (p0 + p1) / 2.0f, (p0 + p1) / 2.0f, p1};
    const glm::vec3 along = (p1 - p0) / length;
    return {p0, p0 + along * left, p1 - along * right, p1};
}

std::optional<std::pair<glm::vec3, glm::vec3>> ClosestPointsOnTwoLines(glm::vec3 linePoint1, glm::vec3 lineVec1,
                                                                       glm::vec3 linePoint2, glm::vec3 lineVec2) {
    const glm::vec3 normal = glm::cross(lineVec1, lineVec2), between = linePoint2 - linePoint1;
    const float square = glm::dot(normal, normal);
    if (square == 0) return std::nullopt;
    // The factors count in lengths of lineVec1 and lineVec2, so these needn't be unit vectors. The
    // line through the origin along (2, 0, 0) and the one through (1, -1, 0) along (0, 1, 0) get
    // 0.5 and 1, and meet at (1, 0, 0).
    return std::pair(linePoint1 + lineVec1 * (glm::dot(glm::cross(between, lineVec2), normal) / square),
                     linePoint2 + lineVec2 * (glm::dot(glm::cross(between, lineVec1), normal) / square));
}

std::optional<glm::vec3> LineLineIntersection(glm::vec3 linePoint1, glm::vec3 lineVec1, glm::vec3 linePoint2,
                                              glm::vec3 lineVec2) {
    constexpr float tolerance = 0.0001f;
    const auto closest = ClosestPointsOnTwoLines(linePoint1, lineVec1, linePoint2, lineVec2);
    // The product is zero for lines in one plane and grows with the vectors' lengths, so the
    // tolerance isn't a plain distance.
    if (!closest || std::abs(glm::dot(linePoint2 - linePoint1, glm::cross(lineVec1, lineVec2))) >= tolerance)
        return std::nullopt;
    return closest->first;
}

}  // namespace FieldSpriteGeometry
