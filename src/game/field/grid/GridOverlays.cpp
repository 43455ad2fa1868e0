/*
 * Draws grids as separate line segments, each given by two points in a row, on renderers from
 * MakeOverlayLines. GridChunkManager computes its diamonds from the tile size constants and needs
 * no field, while GridDemo asks the loaded field for positions. MakeGrid sets the chunk counts and
 * the list of lines together, and the chunk lookups rely on both. Before it has run, the counts
 * are zero and the lookups return null.
 */
#include "game/field/grid/GridOverlays.h"

#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldTileMgr.h"

DESCRIBE(GridChunkManager, Component, FIELD(GridSizeX), FIELD(GridSizeY), FIELD(PartitionSizeX), FIELD(PartitionSizeY),
         PROPERTY(Color), FIELD(Thickness))
DESCRIBE(GridDemo, VtFieldDepthChecker, FIELD(startCoord), FIELD(endCoord))

LineRenderer& MakeOverlayLines(std::string name, Node& parent, float width, const Color& color) {
    Node& object = Node::Create(std::move(name), &parent);
    object.SetLayer(VtGameLayer::BuildObject);
    LineRenderer& lines = object.Add<LineRenderer>();
    // GetOwnMaterial makes a copy that is destroyed with the renderer, so the original isn't needed any more.
    const Ref<Material> plain = Material::Make();
    lines.SetSharedMaterial(plain);
    lines.GetOwnMaterial();
    plain->Destroy();
    lines.SetSortingLayer(SortingLayer::FieldOver);
    lines.SetWidth(width);
    lines.SetColor(color);
    return lines;
}

void GridChunkManager::MakeGrid() {
    // The list is emptied first, so a repeated call replaces the old grid. A reference may be
    // empty if its object has already been destroyed.
    for (const Ref<LineRenderer>& old : std::exchange(m_VectorLines, {}))
        if (old) old->GetNode().Destroy();
    numColumns = numRows = 0;
    // Sizes below 1 leave an empty grid. This also guards the divisions below, and the use of the
    // first chunk at the end.
    if (std::min({GridSizeX, GridSizeY, PartitionSizeX, PartitionSizeY}) < 1) return;
    // Rounds up, so that a partly filled chunk counts: 100 cells in partitions of 32 give (100 +
    // 31) / 32 = 4 columns.
    numColumns = (GridSizeX + PartitionSizeX - 1) / PartitionSizeX;
    numRows = (GridSizeY + PartitionSizeY - 1) / PartitionSizeY;
    for (int32_t row = 0; row < numRows; ++row)
        for (int32_t column = 0; column < numColumns; ++column)
            m_VectorLines.push_back(
                MakeOverlayLines(Format("Grid {0} {1}", column, row), GetNode(), Thickness * 0.01f, color));

    // A step in x goes half a tile right and half a tile down, and a step in y goes half a tile
    // right and half a tile up. So (1, 1) lies one full tile width to the right of (0, 0).
    const auto at = [](int32_t x, int32_t y) {
        return glm::vec2(Constants::TILE_SIZE_X * 0.5f * float(x + y), Constants::TILE_SIZE_Y * 0.5f * float(y - x));
    };
    std::vector<glm::vec2> points;
    for (int32_t i = 0; i < PartitionSizeX; ++i) points.insert(points.end(), {at(i, PartitionSizeX), at(i, 0)});
    for (int32_t i = 0; i < PartitionSizeY; ++i) points.insert(points.end(), {at(0, i), at(PartitionSizeY, i)});
    m_VectorLines.front()->SetPoints(std::move(points));
}

LineRenderer* GridChunkManager::GetGridChunk(int32_t x, int32_t y) const {
    if (x < 0 || y < 0 || x >= numColumns || y >= numRows) return nullptr;
    // The chunks are stored row by row: with 4 columns, chunk (1, 2) is at 1 + 2 * 4 = 9.
    return m_VectorLines[size_t(x + y * numColumns)].Get();
}

LineRenderer* GridChunkManager::FindChunkAndCoordinate(int32_t x, int32_t y, int32_t& offset) const {
    if (x < 0 || y < 0 || PartitionSizeX < 1 || PartitionSizeY < 1) return nullptr;
    // With partitions of 32 x 32, cell (40, 3) is in chunk (1, 0) at offset 8 + 3 * 32 = 104. The
    // offset is set even if that chunk turns out to lie outside the grid.
    offset = x % PartitionSizeX + y % PartitionSizeY * PartitionSizeX;
    return GetGridChunk(x / PartitionSizeX, y / PartitionSizeY);
}

void GridChunkManager::SetColor(const Color& value) {
    if (std::exchange(color, value) != value) UpdateColors();
}

void GridChunkManager::UpdateColors() {
    // Only the first chunk has points, so it is the only one to recolour. If there is no grid yet,
    // MakeGrid will use the stored colour.
    if (LineRenderer* first = GetGridChunk(0, 0)) first->SetColor(color);
}

LineRenderer* GridDemo::MakeGrid(TileCoord start, TileCoord end, Node& parent) const {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return nullptr;
    const auto at = [&](int32_t x, int32_t y) {
        return glm::vec2(field->GetWorldPosByTileCoord({x, y}, eVtFieldZValue::Zero));
    };
    std::vector<glm::vec2> points;
    // Both ends are included: (0, 0) to (3, 2) gives 4 lines along y and 3 along x. `start` must
    // be the lower corner, because a loop that starts beyond its end adds no lines.
    for (int32_t x = start.x; x <= end.x; ++x) points.insert(points.end(), {at(x, start.y), at(x, end.y)});
    for (int32_t y = start.y; y <= end.y; ++y) points.insert(points.end(), {at(start.x, y), at(end.x, y)});

    const std::string name = Format("Line {0} / {1}", std::abs(start.x - end.x) + 1, std::abs(start.y - end.y) + 1);
    LineRenderer& lines = MakeOverlayLines(name, parent, 0.02f, {1, 0, 0, 1});
    lines.SetPoints(std::move(points));
    return &lines;
}
