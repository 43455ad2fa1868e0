// A footprint: the rectangle of tiles that a placed object or an area of the field covers. On a wall, the tile above
// (x, y) is (x + 1, y + 1).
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
    // The world position halfway between the tiles StartCoord and EndCoord, on the loaded field.
    glm::vec2 GetCenterPosition() const;
    // Whether the footprint is larger than any field. Only a broken record can cause that. The footprint's lists of
    // tiles are then empty.
    bool IsOversized() const;

    // Whether a tile lies in the footprint. For a tap on a wall (`wallMousePick`), the footprint is one column wider.
    bool CheckCoord(TileCoord start, TileCoord end, TileCoord coord, bool wallMousePick) const;
    bool CheckInArea(TileCoord coord, bool wallMousePick = false) const {
        return CheckCoord(StartCoord, EndCoord, coord, wallMousePick);
    }
    // Whether a tile lies in the footprint or on its rim, and whether it lies only on the rim.
    bool CheckInExpandEdge(TileCoord coord, bool wallMousePick = false) const;
    bool CheckInOnlyExpandEdge(TileCoord coord, bool wallMousePick = false) const;
    // Whether a tile lies in a wall's first column. With `wallMousePick`, also returns true for the column of EndCoord.
    bool CheckInWallVerticalEdge(TileCoord coord, bool wallMousePick = false) const;
    // Whether the footprints have a tile in common. Ignores the corner where two walls meet.
    bool Overlaps(const VtFieldAreaInfo& other) const;
    // If `coord` lies on this wall, returns the floor tile straight below `coord`. Otherwise returns `coord`.
    TileCoord GetFloorCoord(TileCoord coord) const;

    // The tiles of the footprint, and the tiles of its rim. If you change StartCoord or EndCoord, call Init afterwards.
    const std::vector<TileCoord>& GetTileCoords(bool wallMousePick = false, bool forceUpdate = false) const;
    const std::vector<TileCoord>& GetExpandEdgeTileCoords() const;

    // Add the area's bits to a tile's status. ApplyStatus finds out whether `coord` lies in the area or on its rim.
    void ApplyInArea(eVtTileStatus& status) const;
    void ApplyInExpandEdge(eVtTileStatus& status) const;
    void ApplyInObject(eVtTileStatus& status, eVtFieldObjectKind objectKind) const;
    void ApplyStatus(TileCoord coord, eVtTileStatus& status) const;

    eVtFieldAreaKind AreaKind = eVtFieldAreaKind::Floor;
    // Two opposite corners. On the floor, both tiles belong to the footprint. On a wall, the footprint ends one column
    // before EndCoord.
    TileCoord StartCoord, EndCoord;

    TileCoord Mid0, Mid1;                      // the two corners other than StartCoord and EndCoord
    TileCoord StartExpandEdge, EndExpandEdge;  // the corners of the footprint with its rim, which is one tile wide

private:
    void UpdateTileCoords() const;

    TileCoord::eWallKind mWallKind = TileCoord::eWallKind::None;
    int32_t mGridXCount = 0, mGridYCount = 0;
    mutable bool areTilesListed = false;
    mutable std::vector<TileCoord> MyTileCoords, MyTileCoords_WallmousePick, MyExpandTileCoords;
};
