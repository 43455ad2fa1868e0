// A footprint on the tile grid: the shape of an area, of a placed object, or of a surface to stack on. It is a
// rectangle or, on a wall, a strip with slanted sides: a wall's vertical lines cross the grid diagonally.
#pragma once

#include "game/field/grid/VtFieldTileInfo.h"
#include "generated/enums/eVtFieldAreaKind.h"

enum class eVtFieldObjectKind : int32_t;

class VtFieldAreaInfo {
    RECORD_TYPE(VtFieldAreaInfo)

    static constexpr int32_t LongestSide = 1024;  // the most tiles along a side of any field

    static bool AreaKindIsWall(eVtFieldAreaKind kind);
    static bool AreaKindIsImage(eVtFieldAreaKind kind);

    VtFieldAreaInfo() = default;
    VtFieldAreaInfo(eVtFieldAreaKind kind, TileCoord start, TileCoord end) { Init(kind, start, end); }
    // Each Init puts the corners in order, and then calls CalculateWallKind.
    void Init(eVtFieldAreaKind kind, TileCoord start, TileCoord end);
    void Init();
    // Updates the members that depend on AreaKind, StartCoord and EndCoord.
    void CalculateWallKind();

    TileCoord::eWallKind WallKind() const { return mWallKind; }
    int32_t GridXCount() const { return mGridXCount; }
    int32_t GridYCount() const { return mGridYCount; }
    int32_t TileCount() const { return mGridXCount * mGridYCount; }
    TileCoord CenterCoord() const { return {(StartCoord.x + EndCoord.x) / 2, (StartCoord.y + EndCoord.y) / 2}; }
    // Halfway between the world positions of the two corner tiles on the loaded field.
    glm::vec2 GetCenterPosition() const;
    // Whether a broken record has made the footprint larger than any field. It then lists no tiles and fits nowhere.
    bool IsOversized() const;

    // Whether a tile lies in the footprint. For a tap on a wall (`wallMousePick`), the footprint is one column wider.
    bool CheckCoord(TileCoord start, TileCoord end, TileCoord coord, bool wallMousePick) const;
    bool CheckInArea(TileCoord coord, bool wallMousePick = false) const {
        return CheckCoord(StartCoord, EndCoord, coord, wallMousePick);
    }
    // Whether a tile lies in the footprint or on its rim, and whether it lies only on the rim.
    bool CheckInExpandEdge(TileCoord coord, bool wallMousePick = false) const;
    bool CheckInOnlyExpandEdge(TileCoord coord, bool wallMousePick = false) const;
    // Whether a tile lies on a slanted side of a wall strip.
    bool CheckInWallVerticalEdge(TileCoord coord, bool wallMousePick = false) const;
    // Whether the footprints have a tile in common. Two walls may share the corner in which they meet.
    bool Overlaps(const VtFieldAreaInfo& other) const;
    // If `coord` lies on this wall, the floor tile below it, at the foot of the wall. Otherwise `coord` itself.
    TileCoord GetFloorCoord(TileCoord coord) const;

    // The tiles of the footprint and of its rim, row by row. A direct change of a corner doesn't update the lists.
    const std::vector<TileCoord>& GetTileCoords(bool wallMousePick = false, bool forceUpdate = false) const;
    const std::vector<TileCoord>& GetExpandEdgeTileCoords() const;

    // Add bits to a tile's status: those of the area, of its rim, or of an object's footprint. ApplyStatus adds what
    // applies at `coord`.
    void ApplyInArea(eVtTileStatus& status) const;
    void ApplyInExpandEdge(eVtTileStatus& status) const;
    void ApplyInObject(eVtTileStatus& status, eVtFieldObjectKind objectKind) const;
    void ApplyStatus(TileCoord coord, eVtTileStatus& status) const;

    eVtFieldAreaKind AreaKind = eVtFieldAreaKind::Floor;
    TileCoord StartCoord, EndCoord;  // both inclusive

    TileCoord Mid0, Mid1;                      // the corners between StartCoord and EndCoord
    TileCoord StartExpandEdge, EndExpandEdge;  // the outer corners of the rim of tiles round the footprint

private:
    void UpdateTileCoords() const;

    TileCoord::eWallKind mWallKind = TileCoord::eWallKind::None;
    int32_t mGridXCount = 0, mGridYCount = 0;
    mutable bool areTilesListed = false;
    mutable std::vector<TileCoord> MyTileCoords, MyTileCoords_WallmousePick, MyExpandTileCoords;
};
