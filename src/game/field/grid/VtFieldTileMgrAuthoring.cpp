/*
 * Changes the grid and the areas while a field is being authored. SettingRealArea replaces
 * TileInfos together with the bounds that GetTileInfo uses to find a tile, and SettingWalkable
 * then paints the Walkable bit, from which CalculateStatusByBase builds the rest of each tile's
 * base status. Areas go through CheckDuplicateArea, which compares a planned rectangle with the
 * areas of the same family: MakeArea creates a node only if nothing clashes, while ChangeArea just
 * gives the answer.
 */
#include <unordered_set>

#include "core/scene/VtGameLayer.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/scenery/VtFieldStaticObject.h"

namespace {

// The family of a kind of area. Areas of one family must not overlap; kinds without a family may lie anywhere.
std::optional<eVtFieldAreaKind> FamilyOf(eVtFieldAreaKind kind) {
    using enum eVtFieldAreaKind;
    // Doors and stairs clash with each other but may lie on a floor, because that belongs to
    // another family.
    if (kind == Door || kind == Stair) return Door;
    if (kind == Floor || kind == Wall || kind == RegionFloor || kind == RegionWall) return Floor;
    // Each of these kinds is a family of its own: a BeachFloor can't overlap another BeachFloor,
    // but it may overlap a Fishery. A ForestFloor gets no family at all.
    if (kind == Fishery || kind == OutSideWall || kind == BeachFloor) return kind;
    return std::nullopt;
}

}  // namespace

bool VtFieldTileMgr::SettingRealArea(TileCoord start, TileCoord end) {
    TileCoord::MinMax(start, end);
    const TileCoord size = end.Sub(start);
    // Refuses a bad size before anything is changed, so the old grid stays intact when this
    // returns false.
    if (std::min(size.x, size.y) < 1 || std::max(size.x, size.y) > VtFieldAreaInfo::LongestSide) return false;

    const std::vector<VtFieldTileInfo> old =
        std::exchange(TileInfos, std::vector<VtFieldTileInfo>(size_t(size.x * size.y)));
    // The start and the size must be set before the loop below, because GetTileInfo uses both to
    // find a tile's new place. If a grid from (-10, -10) to (10, 10) becomes one from (0, 0) to
    // (20, 20), the 100 tiles that lie in both keep their data, and the other 300 old tiles are
    // dropped.
    RealStartCoord = start;
    RealEndCoord = end;
    mGapCoord = size;
    for (const VtFieldTileInfo& tile : old)
        if (VtFieldTileInfo* kept = GetTileInfo(tile.coordinate)) *kept = tile;
    CalculateGridRectPos();
    return true;
}

void VtFieldTileMgr::GetBrushCoord(TileCoord coord, TileCoord& start, TileCoord& end, int32_t size) {
    // For an even size, the extra tile is on the low side. At x = 5, size 3 gives 4 to 7, which
    // are the tiles 4, 5 and 6; size 4 gives 3 to 7, which are the tiles 3 to 6.
    start = coord.Sub({size / 2, size / 2});
    end = start.Add({size, size});
}

bool VtFieldTileMgr::SettingWalkable(bool walkable, TileCoord start, TileCoord end) {
    TileCoord::MinMax(start, end);
    const TileCoord gridEnd = RealStartCoord.Add(mGapCoord);
    bool isAnyOnGrid = false;
    // Clipping the rectangle to the grid keeps GetTileInfo from returning null in the loop.
    for (int32_t y = std::max(start.y, RealStartCoord.y); y < std::min(end.y, gridEnd.y); ++y) {
        for (int32_t x = std::max(start.x, RealStartCoord.x); x < std::min(end.x, gridEnd.x); ++x) {
            eVtTileStatus& status = GetTileInfo(x, y)->Status;
            status = walkable ? status | eVtTileStatus::Walkable : status & ~eVtTileStatus::Walkable;
            isAnyOnGrid = true;
        }
    }
    return isAnyOnGrid;
}

void VtFieldTileMgr::CalculateStatusByBase() {
    for (VtFieldTileInfo& tile : TileInfos) {
        // Status is both input and output here. Walkable is the authored part and must survive;
        // the other bits are cleared, so that a tile loses OutOfLimit when the limits have been
        // widened.
        tile.Status &= eVtTileStatus::Walkable;
        if (IsOutOfXMinusYLimit(tile.coordinate.x, tile.coordinate.y)) tile.Status |= eVtTileStatus::OutOfLimit;
    }
}

bool VtFieldTileMgr::IsOutOfXMinusYLimit(int32_t coordx, int32_t coordy) const {
    // Both limits are still inside. With a maximum of 100, the tile (60, -40) is allowed, and (61,
    // -40) is out.
    return coordx - coordy < XMinusY_LimitMin || coordx - coordy > XMinusY_LimitMax;
}

VtFieldArea* VtFieldTileMgr::MakeArea(eVtFieldAreaKind kind, TileCoord start, TileCoord end) {
    VtFieldAreaInfo info(kind, start, end);
    if (CheckDuplicateArea(info)) return nullptr;
    // The node stays inactive until its layer and its info are set, so the area isn't activated
    // with empty data.
    Node& object = Node::CreateInactive("Area", &GetNode());
    object.SetLayer(VtGameLayer::Field);
    VtFieldArea& area = object.Add<VtFieldArea>();
    area.SetInfo(std::move(info));
    object.SetActive(true);
    // The cached list lacks the new area. Without this reset, the next CheckDuplicateArea would
    // overlook it.
    mFieldAreas.reset();
    return &area;
}

bool VtFieldTileMgr::CheckDuplicateArea(const VtFieldAreaInfo& areaInfo,
                                        std::span<const VtFieldArea* const> ignoreAreas) {
    const std::optional<eVtFieldAreaKind> family = FamilyOf(areaInfo.AreaKind);
    // A kind without a family never clashes, so the areas aren't even searched.
    return family && std::ranges::any_of(FieldAreas(), [&](const Ref<VtFieldArea>& other) {
               return other && FamilyOf(other->Info.AreaKind) == family &&
                      std::ranges::find(ignoreAreas, other.Get()) == ignoreAreas.end() &&
                      areaInfo.Overlaps(other->Info);
           });
}

bool VtFieldTileMgr::ChangeArea(const VtFieldArea& targetArea, TileCoord start, TileCoord end) {
    // The area has to be ignored, or a small move would clash with the place that it still
    // occupies.
    const VtFieldArea* itself[] = {&targetArea};
    return !CheckDuplicateArea({targetArea.Info.AreaKind, start, end}, itself);
}

glm::vec3 VtFieldTileMgr::GetAreaKnobStartPos(const VtFieldAreaInfo& info) { return GridPointToWorld(info.StartCoord); }

glm::vec3 VtFieldTileMgr::GetAreaKnobEndPos(const VtFieldAreaInfo& info, int32_t expand) {
    // EndCoord is inclusive, so an `expand` of 1 reaches the far corner of the last tile: for the
    // end (4, 4), that is the grid point (5, 5).
    return GridPointToWorld(info.EndCoord.Add({expand, expand}));
}

glm::vec3 VtFieldTileMgr::GetAreaKnobMid0Pos(const VtFieldAreaInfo& info, int32_t expand) {
    return GridPointToWorld(info.Mid0.Add({expand, expand}));
}

glm::vec3 VtFieldTileMgr::GetAreaKnobMid1Pos(const VtFieldAreaInfo& info, int32_t expand) {
    return GridPointToWorld(info.Mid1.Add({expand, expand}));
}

int32_t VtFieldTileMgr::GetCreateIndex() const {
    std::unordered_set<int32_t> taken;
    for (const VtFieldObject* object : GetNode().GetAllBelow<VtFieldObject>(true))
        taken.insert(object->PresetCreateIndex);
    // Numbering starts at a base that depends on the field, and gaps are filled first. For field
    // 12 with 120000 and 120002 taken, the result is 120001. The index isn't reserved: until an
    // object below this node carries it, another call returns the same one.
    int32_t index = FieldID * 10000;
    while (taken.contains(index)) ++index;
    return index;
}

bool VtFieldTileMgr::IsCheckStaticFieldObjectTileCoord(TileCoord coord) const {
    // Searches the nodes instead of FieldStaticObjectList, so the answer doesn't depend on that
    // list being up to date.
    return std::ranges::any_of(
        GetNode().GetAllBelow<VtFieldStaticObject>(true),
        [&](const VtFieldStaticObject* scenery) { return scenery->AreaInfo.CheckInArea(coord); });
}
