// Grids of lines for laying out a field. The game uses none; to see one, add it to a field's .template file.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class LineRenderer;

// A grid of diamonds that are as large as the field's tiles. The grid has several chunks, but only the first is drawn.
class GridChunkManager final : public Component {
    CLASS_TYPE(GridChunkManager)

public:
    void MakeGrid();
    // Return a chunk's lines, or null outside the grid. GetGridChunk takes the chunk's coordinates.
    // FindChunkAndCoordinate takes a cell's coordinates, and sets `offset` to the cell's index in its chunk.
    LineRenderer* GetGridChunk(int32_t x, int32_t y) const;
    LineRenderer* FindChunkAndCoordinate(int32_t x, int32_t y, int32_t& offset) const;

    const Color& GetColor() const { return color; }
    void SetColor(const Color& value);

    // Set by the .template file. Sizes are in cells.
    int32_t GridSizeX = 128, GridSizeY = 128, PartitionSizeX = 32, PartitionSizeY = 32;
    float Thickness = 1;  // in hundredths of a world unit

private:
    void OnFirstFrame() override { MakeGrid(); }
    void UpdateColors();

    Color color{1};
    int32_t numColumns = 0, numRows = 0;
    std::vector<Ref<LineRenderer>> m_VectorLines;  // row by row
};

// Draws red grid lines over a rectangle of the loaded field's tiles.
class GridDemo final : public VtFieldDepthChecker {
    CLASS_TYPE(GridDemo)

public:
    // Draws the lines of a rectangle of tiles. Returns null if no field is loaded.
    LineRenderer* MakeGrid(TileCoord start, TileCoord end, Node& parent) const;
    eLayerKind GetRoomLayerKind() override { return eLayerKind::EditArea; }

    // Set by the .template file.
    TileCoord startCoord, endCoord;

private:
    void OnFirstFrame() override { MakeGrid(startCoord, endCoord, GetNode()); }
};

// Makes an object with an empty LineRenderer, for a grid or another overlay. `width` is in world units.
LineRenderer& MakeOverlayLines(std::string name, Node& parent, float width, const Color& color);
