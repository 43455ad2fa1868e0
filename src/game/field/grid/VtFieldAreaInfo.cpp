/*
 * Turns an area kind and two opposite corners into a footprint of tiles, and tests which tiles lie
 * in it or on its rim. Init puts the corners in order, CalculateWallKind derives the wall
 * direction, the rim corners and the counts, and UpdateTileCoords then lists the tiles. CheckCoord
 * is the one test on which the lists, the rim checks, Overlaps and ApplyStatus rest. The lists are
 * cached in mutable members, so Init must run again after a change of the kind or the corners.
 */
#include "game/field/grid/VtFieldAreaInfo.h"

#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldObject.h"

// Only the kind and the two corners are described here. Init derives the other members from them.
DESCRIBE(VtFieldAreaInfo, void, FIELD(AreaKind), FIELD(StartCoord), FIELD(EndCoord))

namespace {

using AreaKinds = eVtFieldAreaKind;
using eWallKind = TileCoord::eWallKind;
using Status = eVtTileStatus;

// A wall without a direction gives None, so it gets neither the left nor the right bit.
Status ByDirection(eWallKind direction, Status left, Status right) {
    return direction == eWallKind::Left ? left : direction == eWallKind::Right ? right : Status::None;
}

// Visits the tiles row by row. The loops count from 0, because `end` can be INT32_MAX.
template <class Visit>
void ForEachTile(TileCoord start, TileCoord end, Visit visit) {
    const TileCoord last = end.Sub(start);
    for (int32_t y = 0; y <= last.y; ++y)
        for (int32_t x = 0; x <= last.x; ++x) visit(start.Add({x, y}));
}

}  // namespace

bool VtFieldAreaInfo::AreaKindIsWall(eVtFieldAreaKind kind) {
    using enum eVtFieldAreaKind;
    // These kinds, stairs included, use the wall test in CheckCoord. Every other kind is a plain
    // rectangle.
    return kind == Wall || kind == Stair || kind == OutSideWall || kind == RegionWall || kind == UnUsableWall;
}

bool VtFieldAreaInfo::AreaKindIsImage(eVtFieldAreaKind kind) {
    using enum eVtFieldAreaKind;
    return kind == Floor || kind == Wall || kind == OutSideWall || kind == RegionFloor || kind == RegionWall;
}

void VtFieldAreaInfo::Init(eVtFieldAreaKind kind, TileCoord start, TileCoord end) {
    AreaKind = kind;
    StartCoord = start;
    EndCoord = end;
    Init();
}

void VtFieldAreaInfo::Init() {
    // The corners must be in order first, because CheckCoord and the loops over the tiles expect
    // that start doesn't exceed end.
    TileCoord::MinMax(StartCoord, EndCoord);
    CalculateWallKind();
}

void VtFieldAreaInfo::CalculateWallKind() {
    // Without this reset, a footprint that changes from a wall to a floor would keep its
    // direction, and Overlaps would still look for a wall corner.
    mWallKind = eWallKind::None;
    Mid0 = {StartCoord.x, EndCoord.y};
    Mid1 = {EndCoord.x, StartCoord.y};
    if (AreaKindIsWall(AreaKind)) mWallKind = TileCoord::GetWallKind(StartCoord, EndCoord, Mid0, Mid1);

    // On a wall, `rim` is one tile up plus one tile sideways. For a left wall, that is (1, 1) + (1, 0) = (2, 1).
    TileCoord rim{1, 1}, count = EndCoord.Sub(StartCoord).Add({1, 1});
    if (mWallKind == eWallKind::Left) {
        rim.x = 2;
        count = {Mid1.x - StartCoord.x, Mid0.y - StartCoord.y + 1};
    } else if (mWallKind == eWallKind::Right) {
        rim.y = 2;
        count = {Mid0.x - StartCoord.x + 1, Mid1.y - StartCoord.y};
    }
    // A rim of (1, 1) would only add a row above and below a wall, because (1, 1) is a step
    // straight up. With (2, 1), a left wall from (0, 0) to (5, 2) gets the rim corners (-2, -1)
    // and (7, 3). Its columns x - y then run from -1 to 3 instead of 0 to 2.
    StartExpandEdge = StartCoord.Sub(rim);
    EndExpandEdge = EndCoord.Add(rim);
    mGridXCount = count.x;
    mGridYCount = count.y;
    // This call comes last, because the lists depend on the wall direction and the rim corners set
    // above.
    UpdateTileCoords();
}

void VtFieldAreaInfo::UpdateTileCoords() const {
    // Also set for an oversized footprint, so that its empty lists aren't rebuilt on each request.
    areTilesListed = true;
    MyTileCoords.clear();
    MyTileCoords_WallmousePick.clear();
    MyExpandTileCoords.clear();
    if (IsOversized()) return;
    // On a wall, the box between the corners also holds tiles outside the wall, so each tile is
    // tested.
    ForEachTile(StartCoord, EndCoord, [&](TileCoord tile) {
        if (CheckInArea(tile, true)) MyTileCoords_WallmousePick.push_back(tile);
        if (CheckInArea(tile, false)) MyTileCoords.push_back(tile);
    });
    ForEachTile(StartExpandEdge, EndExpandEdge, [&](TileCoord tile) {
        if (CheckInOnlyExpandEdge(tile)) MyExpandTileCoords.push_back(tile);
    });
}

glm::vec2 VtFieldAreaInfo::GetCenterPosition() const {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field) return glm::vec2(0);
    return (field->GetWorldPosByTileCoord(StartCoord, eVtFieldZValue::Zero) +
            field->GetWorldPosByTileCoord(EndCoord, eVtFieldZValue::Zero)) *
           0.5f;
}

bool VtFieldAreaInfo::IsOversized() const {
    // The difference is taken in 64 bits, because corners far apart could overflow a 32-bit
    // subtraction.
    return std::abs(int64_t(EndCoord.x) - StartCoord.x) > LongestSide ||
           std::abs(int64_t(EndCoord.y) - StartCoord.y) > LongestSide;
}

// A left wall measures height by y and columns by x - y, and a right wall uses x and y - x. For a
// left wall from (0, 0) to (5, 2), the columns are 0 to 2. Tile (4, 2) is in column 2 and lies
// inside. Tile (5, 2) is in column 3 and passes only with `wallMousePick`. A wall kind without a
// direction contains no tiles.
bool VtFieldAreaInfo::CheckCoord(TileCoord start, TileCoord end, TileCoord coord, bool wallMousePick) const {
    const bool isInColumns = start.x <= coord.x && coord.x <= end.x, isInRows = start.y <= coord.y && coord.y <= end.y;
    if (!AreaKindIsWall(AreaKind)) return isInColumns && isInRows;
    // How far along the wall a tile is. Tiles above one another have the same value.
    const auto along = [&](TileCoord tile) { return mWallKind == eWallKind::Left ? tile.x - tile.y : tile.y - tile.x; };
    const bool isAtHeight = mWallKind == eWallKind::Left ? isInRows : mWallKind == eWallKind::Right && isInColumns;
    return isAtHeight && along(start) <= along(coord) && along(coord) < along(end) + (wallMousePick ? 1 : 0);
}

bool VtFieldAreaInfo::CheckInExpandEdge(TileCoord coord, bool wallMousePick) const {
    return CheckCoord(StartExpandEdge, EndExpandEdge, coord, wallMousePick);
}

bool VtFieldAreaInfo::CheckInOnlyExpandEdge(TileCoord coord, bool wallMousePick) const {
    return CheckInExpandEdge(coord, wallMousePick) && !CheckInArea(coord, wallMousePick);
}

bool VtFieldAreaInfo::CheckInWallVerticalEdge(TileCoord coord, bool wallMousePick) const {
    // Equal offsets in x and y mean straight above or below. The first comparison finds the column
    // of StartCoord, the second that of EndCoord.
    const TileCoord fromStart = coord.Sub(StartCoord), fromEnd = coord.Sub(EndCoord);
    return AreaKindIsWall(AreaKind) && CheckInArea(coord, wallMousePick) &&
           (fromStart.x == fromStart.y || fromEnd.x == fromEnd.y);
}

bool VtFieldAreaInfo::Overlaps(const VtFieldAreaInfo& other) const {
    // The bounding boxes are compared first, so that distant footprints are rejected without a
    // visit to their tiles.
    if (EndCoord.x < other.StartCoord.x || other.EndCoord.x < StartCoord.x) return false;
    if (EndCoord.y < other.StartCoord.y || other.EndCoord.y < StartCoord.y) return false;
    const bool isCorner =
        mWallKind != eWallKind::None && other.mWallKind != eWallKind::None && mWallKind != other.mWallKind;
    // A left wall from (0, 0) to (5, 2) and a right wall from (0, 0) to (2, 5) share (0, 0), (1,
    // 1) and (2, 2). All three lie in the first column of `other`, so the walls don't overlap.
    return std::ranges::any_of(GetTileCoords(), [&](TileCoord tile) {
        return other.CheckInArea(tile) && !(isCorner && other.CheckInWallVerticalEdge(tile));
    });
}

TileCoord VtFieldAreaInfo::GetFloorCoord(TileCoord coord) const {
    if ((AreaKind != AreaKinds::Wall && AreaKind != AreaKinds::OutSideWall) || !CheckInArea(coord)) return coord;
    // The smaller offset is the height above the wall's lowest row. One more step sideways leaves
    // the wall. On a left wall that starts at (0, 0), tile (4, 2) has height 2 and leads to (2,
    // -1).
    const int32_t height = std::min(coord.x - StartCoord.x, coord.y - StartCoord.y);
    return coord.Sub(mWallKind == eWallKind::Right ? TileCoord{height + 1, height} : TileCoord{height, height + 1});
}

// `forceUpdate` lists the tiles again from the current corners, but doesn't update the wall
// direction or the rim corners. The returned reference is to the cached list, whose contents
// change with the next update.
const std::vector<TileCoord>& VtFieldAreaInfo::GetTileCoords(bool wallMousePick, bool forceUpdate) const {
    if (!areTilesListed || forceUpdate) UpdateTileCoords();
    return wallMousePick ? MyTileCoords_WallmousePick : MyTileCoords;
}

const std::vector<TileCoord>& VtFieldAreaInfo::GetExpandEdgeTileCoords() const {
    if (!areTilesListed) UpdateTileCoords();
    return MyExpandTileCoords;
}

void VtFieldAreaInfo::ApplyInArea(eVtTileStatus& status) const {
    status |= [&] {
        switch (AreaKind) {
            case AreaKinds::Floor:
                return Status::RoomFloor;
            case AreaKinds::Wall:
                return ByDirection(mWallKind, Status::RoomWallLeft, Status::RoomWallRight);
            case AreaKinds::Door:
                return Status::Door;
            case AreaKinds::Stair:
                return Status::Stair;
            case AreaKinds::Fishery:
                return Status::Fishery;
            case AreaKinds::PlaceableNot:
                return Status::PlaceableNot;
            case AreaKinds::OutSideWall:
                return Status::OutsideWall;
            case AreaKinds::BeachFloor:
                return Status::Beach;
            case AreaKinds::UnUsableFloor:
            case AreaKinds::UnUsableWall:
                return Status::UnUsable;
            case AreaKinds::MovableNot:
                return Status::MovableNot;
            case AreaKinds::ForestFloor:
                return Status::Forest;
            // RegionFloor and RegionWall end up here, so they add no bits of their own.
            default:
                return Status::None;
        }
    }();
}

void VtFieldAreaInfo::ApplyInExpandEdge(eVtTileStatus& status) const {
    if (AreaKind == AreaKinds::Floor) status |= Status::RoomFloorSide;
    if (AreaKind == AreaKinds::Wall)
        status |= ByDirection(mWallKind, Status::RoomWallLeftSide, Status::RoomWallRightSide);
}

void VtFieldAreaInfo::ApplyInObject(eVtTileStatus& status, eVtFieldObjectKind objectKind) const {
    // A carpet gets its own bit whatever the kind of its footprint. Other objects mark tiles only
    // if their footprint is a Floor or a Wall.
    if (objectKind == eVtFieldObjectKind::Carpet)
        status |= Status::Carpet;
    else if (AreaKind == AreaKinds::Floor || AreaKind == AreaKinds::Wall)
        ApplyInArea(status);
}

void VtFieldAreaInfo::ApplyStatus(TileCoord coord, eVtTileStatus& status) const {
    if (CheckInArea(coord))
        ApplyInArea(status);
    else if (CheckInExpandEdge(coord))
        ApplyInExpandEdge(status);
}
