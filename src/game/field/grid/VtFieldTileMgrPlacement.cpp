/*
 * Decides whether an object may stand at a place, and picks tiles for characters, animals and
 * gathering spots. Both kinds of placement check begin with CheckGround, which reads the tiles'
 * status. CheckFieldObjectPosition then compares the object with the other objects themselves,
 * whereas CheckFieldObjectMove trusts the marks in StatusByObject during play and compares objects
 * only while authoring. The random search draws an area and a tile in it, and hands that tile to
 * GetNearWalkableTileCoord, which looks for a walkable one in growing square rings. All of this
 * needs tile status that is up to date; only the authoring branch of CheckFieldObjectMove
 * refreshes the areas' part itself.
 */
#include "engine/base/Random.h"
#include "game/field/grid/FootprintIndex.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/enums/Type_MakeType.h"

namespace {

// Stands in for an object's own PlaceOption when CheckFieldObjectMove runs with both IsAuthoring
// and DontDestoryObject set.
eVtPlaceOption BuiltInPlaceOption(eVtFieldObjectKind kind) {
    using enum eVtPlaceOption;
    if (kind == eVtFieldObjectKind::Furniture_Wall) return IsWall | IsCanMove;
    const eVtPlaceOption anyGround = IsCanMove | IsFishery | IsBeach | IsGround | IsFloor;
    return kind == eVtFieldObjectKind::Carpet ? anyGround | IsCarpet : anyGround;
}

// Whether an object is a garden bed. A rug can't share a tile with a garden bed, because the soil would hide the rug.
bool IsBed(VtFieldObject& object) {
    // An object without a VtPlacementObject or without an item record doesn't count as a bed.
    const auto* placed = object.Get<VtPlacementObject>();
    const Row<DBC_ItemData> item = placed ? placed->dbcItemData() : nullptr;
    return item && item->MakeType == Type_MakeType::CROP;
}

// Picks a random area. Larger areas are more likely. Null if no area has any tiles.
const VtFieldArea* PickArea(const std::vector<VtFieldArea*>& areas) {
    int32_t total = 0;
    for (const VtFieldArea* area : areas) total += area->Info.TileCount();
    // Each area takes a share of the draw equal to its tile count. With areas of 6 and 2 tiles, a
    // draw of 0 to 5 picks the first, and 6 or 7 picks the second. An area without tiles subtracts
    // nothing, so it can't be picked.
    int32_t draw = Random::Range(0, total);
    for (const VtFieldArea* area : areas)
        if ((draw -= area->Info.TileCount()) < 0) return area;
    return nullptr;
}

std::optional<TileCoord> PickTile(const VtFieldArea* area) {
    if (!area || area->Info.GetTileCoords().empty()) return std::nullopt;
    const std::vector<TileCoord>& tiles = area->Info.GetTileCoords();
    return tiles[Random::Index(tiles.size())];
}

}  // namespace

// With `withStatusByObject`, the marks of placed objects count as well. A caller that passes false
// has to look for other objects itself, as OverlapsObject does.
bool VtFieldTileMgr::CheckGround(const VtFieldAreaInfo& footprint, eVtPlaceOption placeOption,
                                 bool withStatusByObject) const {
    // A broken record can make the footprint larger than any field.
    if (footprint.IsOversized()) return false;
    // The test below would accept an empty list. A footprint that really covers no tile may pass,
    // but one that claims tiles without listing them must not.
    if (footprint.GetTileCoords().empty()) return footprint.TileCount() <= 0;
    return std::ranges::all_of(footprint.GetTileCoords(), [&](TileCoord coord) {
        const VtFieldTileInfo* tile = GetTileInfo(coord);
        return tile && tile->IsCheckPlaceOption(placeOption, footprint.WallKind(), withStatusByObject, !IsAuthoring);
    });
}

bool VtFieldTileMgr::OverlapsObject(const VtFieldAreaInfo& footprint, eVtFieldObjectKind kind,
                                    const VtFieldObject* parent, bool includeInActive, IgnoredObjects ignoreObjects) {
    const auto isInTheWay = [&](VtFieldObject& other) {
        // Only objects of the same kind and with the same parent compete for space. Two carpets on
        // the ground clash, but a carpet and an object of another kind don't, and neither do
        // objects that stand on different parents.
        return other.ObjectKind == kind && other.PutonParent() == parent && footprint.Overlaps(other.AreaInfo) &&
               std::ranges::find(ignoreObjects, &other) == ignoreObjects.end() &&
               !HasAny(other.PlaceOption(), eVtPlaceOption::IgnoreCheckMove);
    };
    // While authoring, all placed objects are searched, and GetFieldObjects applies the filter for
    // locked zones. During play, the index narrows the search, so the filter has to be repeated
    // here: a CurrentLockZoneID below 1 means that no locked zone holds the object.
    if (IsAuthoring)
        return std::ranges::any_of(GetFieldObjects(includeInActive), [&](auto& other) { return isInTheWay(*other); });
    return footprints->AnyNear(footprint, [&](VtFieldObject& other) {
        return (includeInActive || other.CurrentLockZoneID < 1) && isInTheWay(other);
    });
}

bool VtFieldTileMgr::CheckFieldObjectPosition(VtFieldObject& fieldObject, bool includeInActive,
                                              IgnoredObjects ignoreObjects) {
    const eVtFieldObjectKind kind = fieldObject.ObjectKind;
    if (kind == eVtFieldObjectKind::CollectFarm) return true;
    VtFieldObject* parent = fieldObject.PutonParent();
    // An object that stands on another one has no ground of its own, so the footprint and the
    // options of its parent are checked instead.
    if (!CheckDynamicObjectPosition(parent ? *parent : fieldObject)) return false;
    // On the ground, objects of this kind may share tiles with each other. On a parent, they need
    // free space like the rest.
    if (!parent && kind == eVtFieldObjectKind::Produce_Dynamic) return true;
    return !OverlapsObject(fieldObject.AreaInfo, kind, parent, includeInActive, ignoreObjects);
}

bool VtFieldTileMgr::CheckFieldObjectPosition(VtFieldObject& fieldObject, bool includeInActive) {
    // Without this entry, a registered object would be in its own way.
    const VtFieldObject* itself[] = {&fieldObject};
    return CheckFieldObjectPosition(fieldObject, includeInActive, itself);
}

bool VtFieldTileMgr::CheckFieldObjectMove(VtFieldObject& fieldObject, bool includeInActive) {
    const eVtPlaceOption option =
        IsAuthoring && DontDestoryObject ? BuiltInPlaceOption(fieldObject.ObjectKind) : fieldObject.PlaceOption();
    const VtFieldObject* itself[] = {&fieldObject};
    if (!CheckFieldObjectMove(fieldObject.ObjectKind, option, fieldObject.AreaInfo, includeInActive, itself))
        return false;
    // Ground and status are fine at this point; what remains is the rule for rugs and garden beds,
    // which applies only during play. It is checked from both sides, so it doesn't matter which of
    // the two is placed first. Objects in locked zones count here regardless of `includeInActive`.
    const bool isRug = fieldObject.ObjectKind == eVtFieldObjectKind::Carpet;
    if (IsAuthoring || (!isRug && !IsBed(fieldObject))) return true;
    return !footprints->AnyNear(fieldObject.AreaInfo, [&](VtFieldObject& other) {
        return fieldObject.AreaInfo.Overlaps(other.AreaInfo) &&
               (isRug ? IsBed(other) : other.ObjectKind == eVtFieldObjectKind::Carpet);
    });
}

bool VtFieldTileMgr::CheckFieldObjectMove(eVtFieldObjectKind objectKind, eVtPlaceOption placeOption,
                                          const VtFieldAreaInfo& areaInfo, bool includeInActive,
                                          IgnoredObjects ignoreObjects) {
    // During play, the tiles' status alone decides, and `includeInActive` and `ignoreObjects` have
    // no effect.
    if (!IsAuthoring) return CheckGround(areaInfo, placeOption, true);
    // The status of the areas depends on whether locked zones count, so it is rebuilt for this
    // call's `includeInActive` before CheckGround reads it. The null parent below limits the
    // comparison to objects that stand on the ground.
    CalculateStatusByArea(includeInActive);
    return CheckGround(areaInfo, placeOption, false) &&
           !OverlapsObject(areaInfo, objectKind, nullptr, includeInActive, ignoreObjects);
}

bool VtFieldTileMgr::CheckDynamicObjectPosition(VtFieldObject& fieldObject) const {
    return CheckGround(fieldObject.AreaInfo, fieldObject.PlaceOption(), false);
}

std::optional<TileCoord> VtFieldTileMgr::GetNearWalkableTileCoord(eVtWalkableKind kind, TileCoord coord,
                                                                  TileCoord nearCheckStartCoord, int32_t minFindSide,
                                                                  int32_t maxFindSide, int32_t matchingCount) const {
    const VtFieldTileInfo* centre = GetTileInfo(coord);
    // A start outside the grid gives no result, even if walkable tiles are close to it.
    if (!centre) return std::nullopt;
    // This shortcut ignores `matchingCount`. To get another tile than `coord`, pass a
    // `minFindSide` of at least 1.
    if (minFindSide == 0 && centre->IsWalkable(kind)) return coord;

    // All calls share this list, so two threads must not search at the same time.
    static std::vector<TileCoord> found;  // reused, because characters and animals search often while they wander
    found.clear();
    // Both corners are inclusive here. Clipping to them keeps GetTileInfo from returning null in
    // `collect`.
    const TileCoord least = RealStartCoord, greatest = RealEndCoord.Sub({1, 1});
    const auto collect = [&](TileCoord from, TileCoord to) {
        for (int32_t y = std::max(from.y, least.y); y <= std::min(to.y, greatest.y); ++y)
            for (int32_t x = std::max(from.x, least.x); x <= std::min(to.x, greatest.x); ++x)
                if (GetTileInfo({x, y})->IsWalkable(kind)) found.push_back({x, y});
    };
    const size_t rank = size_t(std::max(matchingCount, 0));
    // `coord` is on the grid, so a ring farther out than the grid's longer side can't touch it.
    // This also makes a very large `maxFindSide` harmless.
    const int32_t lastSide = std::min(maxFindSide, std::max(FieldWidth(), FieldHeight()));
    for (int32_t side = std::max(1, minFindSide); side <= lastSide; ++side) {
        const TileCoord low = coord.Sub({side, side}), high = coord.Add({side, side});
        // The two rows take the corners and the two columns leave them out, so no tile is listed
        // twice. Side 1 gives 3 + 1 + 1 + 3 = 8 tiles, and side 2 gives 5 + 3 + 3 + 5 = 16.
        collect(low, {high.x, low.y});
        collect({low.x, low.y + 1}, {low.x, high.y - 1});
        collect({high.x, low.y + 1}, {high.x, high.y - 1});
        collect({low.x, high.y}, high);
        // Finds add up over the rings, and a ring is completed before the choice is made. For a
        // `matchingCount` of 2, the search ends with the first ring that brings the total to 3 or
        // more. Tiles farther out aren't considered: a corner of ring 3, at a squared distance of
        // 18, is returned although ring 4 may have a tile at 16.
        if (found.size() <= rank) continue;
        // Only the tile at `rank` has to be in its sorted place, so a full sort isn't needed. The
        // tile itself is the second key, which makes the result definite when distances are equal.
        std::ranges::nth_element(found, found.begin() + ptrdiff_t(rank), {}, [&](TileCoord tile) {
            return std::pair(tile.SqrMagnitude(nearCheckStartCoord), tile);
        });
        return found[rank];
    }
    return std::nullopt;
}

std::optional<TileCoord> VtFieldTileMgr::GetRandomWalkableTileCoord(eVtWalkableKind kind, bool ignoreZoneVisible,
                                                                    AreaKinds areaKinds) {
    // The limit is meant to cover the whole grid from any tile: for 20 by 20 tiles it is 2 * 28 =
    // 56, which the search cuts to 20. Once a tile has been drawn, the search's result is final,
    // so even a character gets null if nothing is walkable.
    if (const std::optional<TileCoord> tile = PickTile(PickArea(GetAreaList(ignoreZoneVisible, areaKinds))))
        return GetNearWalkableTileCoord(kind, *tile, *tile, 0, 2 * int32_t(RealStartCoord.Magnitude(RealEndCoord)));
    if (kind != eVtWalkableKind::CharObject) return std::nullopt;
    const std::vector<VtFieldArea*> doors = GetAreaList(false, {eVtFieldAreaKind::Door});
    // The door's tile is returned as it is, without a check that it is walkable.
    return PickTile(doors.empty() ? nullptr : doors.front());
}

std::vector<TileCoord> VtFieldTileMgr::GetNewGatherFarmTileCoords(Type_GatherFarmType gatherFarmType, int32_t count) {
    const bool isForest = gatherFarmType == Type_GatherFarmType::FORESTCOLLECT;
    if (count <= 0 || (!isForest && gatherFarmType != Type_GatherFarmType::BEACHCOLLECT)) return {};

    std::vector<TileCoord> candidates;
    const eVtFieldAreaKind ground = isForest ? eVtFieldAreaKind::ForestFloor : eVtFieldAreaKind::BeachFloor;
    // Holds one flag for each tile, at the tile's index in TileInfos. Without it, a tile in two
    // overlapping areas could be returned twice.
    std::vector<bool> isListed(TileInfos.size());  // areas may overlap
    for (const VtFieldArea* area : GetAreaList(false, {ground})) {
        for (const TileCoord coord : area->Info.GetTileCoords()) {
            const VtFieldTileInfo* tile = GetTileInfo(coord);
            if (!tile || !tile->IsCollectFarmPos() || isListed[size_t(tile - TileInfos.data())]) continue;
            isListed[size_t(tile - TileInfos.data())] = true;
            candidates.push_back(coord);
        }
    }
    // Shuffling before the cut gives each candidate the same chance. If there are no more
    // candidates than `count`, all are returned in the order of their areas.
    if (size_t(count) < candidates.size()) {
        std::ranges::shuffle(candidates, Random::Generator());
        candidates.resize(size_t(count));
    }
    return candidates;
}
