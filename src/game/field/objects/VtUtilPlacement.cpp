/*
 * Chooses the tile where an object first appears, guided by the places of earlier objects of the
 * same item. FindObjectPlacementTileCoord follows the newest one: along its table or wall, then on
 * in its row, then to a free side, and last to a place near it. If there is none to follow, the
 * search starts near the centre of the screen. The helpers test tiles with the object itself, so
 * its flip must be set before they run.
 */
#include "game/field/objects/VtUtilPlacement.h"

#include "core/scene/VtCamera.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "generated/enums/Type_ItemPlaceType.h"

namespace {

// Limits each search for a near place. If the search finds nothing, the callers return a fallback
// tile that wasn't tested.
constexpr int32_t MostRings = 70;

// An object that was placed earlier. If it isn't in the scene, `object` is null, and the tile comes from the record.
struct Earlier {
    explicit Earlier(const CDFieldObject& record)
        : object(ObjectManager::instance
                     ? ObjectManager::instance->GetFurnitureByClientKey(record.FieldObject_ClientKey)
                     : nullptr),
          tile(object ? object->MyCoord() : record.GetBaseTileCoord()),
          isFlip(object ? object->IsFlip() : record.isFlip) {}

    // Must stay the first member. Members are initialised in the order of their declaration, and
    // the other two read this one.
    VtPlacementObject* object;
    TileCoord tile;
    bool isFlip;
};

// The other objects of the same item, the newest first.
CDField::FieldObjects EarlierRecords(const CDField& field, const CDFieldObject& record) {
    CDField::FieldObjects others = field.GetFieldObjectsByItemId(record.Item_ID());
    // The record of the object being placed may already be in the field, and it must not count as
    // its own predecessor.
    std::erase_if(others,
                  [&](const auto& other) { return other->FieldObject_ClientKey == record.FieldObject_ClientKey; });
    // Records with equal times keep the order they had in the field's list.
    std::ranges::stable_sort(others, std::greater(), &CDFieldObject::PlacementClientTime);
    return others;
}

// If `last` stands on a table or hangs on a wall, finds a place next to `last`. If the table is full, finds a place
// near the table. Returns nullopt if `last` stands on the ground.
std::optional<TileCoord> FollowOffTheGround(VtPlacementObject& object, const Earlier& last) {
    if (const VtFieldObject* table = last.object->PutonParent()) {
        // StandBeside moves the object itself, so the result is read back from the object.
        if (object.StandBeside(*last.object)) return object.MyCoord();
        return object.GetNearPlacementTileCoord(table->MyCoord(), MostRings).value_or(table->MyCoord());
    }
    const VtFieldArea* area = last.object->GetCurrentFieldArea();
    // No area, or an area that is no wall, means the ground. The caller then goes on with
    // FindBeside.
    if (!area || area->Info.WallKind() == TileCoord::eWallKind::None) return {};
    const int32_t width = object.dbcItemData()->PlaceWidth;
    const bool runsAlongX = area->Info.WallKind() == TileCoord::eWallKind::Left;
    // Steps by the item's width along the wall. On a Left wall with width 2 and `last` at (5, 3),
    // it tries (3, 3) and then (7, 3).
    const TileCoord step = runsAlongX ? TileCoord{width, 0} : TileCoord{0, width};
    for (const TileCoord beside : {last.tile.Sub(step), last.tile.Add(step)})
        if (object.CheckFieldObjectMove(beside, false)) return beside;
    return object.GetNearPlacementTileCoord(last.tile, MostRings).value_or(last.tile);
}

// Continues the row that the last two objects form. If that fails, finds a free place beside the last object.
std::optional<TileCoord> FindBeside(VtPlacementObject& object, const Earlier& last,
                                    const std::optional<Earlier>& before) {
    const TileCoord first = last.object->GetFirstTileCoordinate();
    // Both corner tiles belong to the object, hence the added 1: corners (4, 6) and (5, 6) give
    // the size (2, 1).
    const TileCoord size = last.object->GetLastTileCoordinate().Sub(first).Add({1, 1});
    if (before && before->isFlip == last.isFlip) {
        // The two objects form a row if they touch along one axis. With size (2, 1), `before` at
        // (2, 6) and `last` at (4, 6), the step is (2, 0) and the next tile is (6, 6). With
        // `before` at (1, 6) the step is 3, so there is no row.
        const TileCoord step = first.Sub(before->tile), next = last.tile.Add(last.tile.Sub(before->tile));
        const bool isRow = (step.x == 0 && std::abs(step.y) == size.y) || (step.y == 0 && std::abs(step.x) == size.x);
        if (isRow && object.CheckFieldObjectMove(next, false)) return next;
    }
    // Tries the four sides in this fixed order, and the first free one wins.
    for (const TileCoord step : {TileCoord{0, -size.y}, {-size.x, 0}, {0, size.y}, {size.x, 0}})
        if (object.CheckFieldObjectMove(last.tile.Add(step), false)) return last.tile.Add(step);
    return {};
}

TileCoord FindNearScreenCentre(VtPlacementObject& object) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    // Without tiles or a camera there is nothing to measure from, so the object keeps its tile.
    if (!tiles || !VtCamera::FieldCamera) return object.MyCoord();
    const TileCoord centre = tiles->GetTileCoordByWorldPos(VtCamera::FieldCamera->GetNode().GetPosition(), true);
    TileCoord start = centre;
    if (eVtFieldAreaKind kind; VtUtil::GetPlaceableAreaKind(object.dbcItemData(), kind)) {
        const auto areas = tiles->GetAreaList(false, {kind});
        const auto distance = [centre](const auto& area) { return area->Info.CenterCoord().SqrMagnitude(centre); };
        // Starts at the centre of the nearest area that suits the item, so that an object for a
        // wall is searched for at a wall. Without such an area, the screen's centre remains the
        // start.
        if (!areas.empty()) start = (*std::ranges::min_element(areas, {}, distance))->Info.CenterCoord();
    }
    return object.GetNearPlacementTileCoord(start, MostRings).value_or(start);
}

}  // namespace

// The object must have contextData, which is used here without a check.
TileCoord VtUtil::FindObjectPlacementTileCoord(const CDField& field, VtPlacementObject& object, bool isFirstSetting,
                                               bool& IsFindNearCoord) {
    // Set first, because several of the returns below leave it untouched.
    IsFindNearCoord = false;
    const Row<DBC_ItemData> item = object.dbcItemData();
    if (!item || (isFirstSetting && int32_t(item->FarmType) == 0)) return FindNearScreenCentre(object);
    const CDField::FieldObjects earlier = EarlierRecords(field, *object.contextData);
    if (earlier.empty()) return FindNearScreenCentre(object);
    const Earlier last(*earlier[0]);
    // The newest object isn't in the scene, so its surroundings can't be tested.
    if (!last.object) {
        IsFindNearCoord = true;
        return FindNearScreenCentre(object);
    }
    // Must come before the searches, so that they test tiles with the flip the object will have.
    if (!isFirstSetting) object.SetIsFlip(last.object->IsRealFlip());
    if (const std::optional<TileCoord> tile = FollowOffTheGround(object, last)) return *tile;
    const std::optional<TileCoord> beside =
        FindBeside(object, last, earlier.size() > 1 ? std::optional(Earlier(*earlier[1])) : std::nullopt);
    IsFindNearCoord = beside.has_value();
    // If no side is free and the search near `last` fails too, the object is put one tile off on
    // both axes: (5, 5) gives (4, 4).
    return beside ? *beside : object.GetNearPlacementTileCoord(last.tile, MostRings).value_or(last.tile.Sub({1, 1}));
}

// When it returns false, `kind` is left unchanged, so callers must test the result before they
// read it.
bool VtUtil::GetPlaceableAreaKind(const DBC_ItemData* item, eVtFieldAreaKind& kind) {
    if (!item || item->ItemType != Ref_ItemType::PLACEITEM) return false;
    if (item->PlaceType != Type_ItemPlaceType::FUNITURETYPE && item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return false;
    // The order of the tests decides when several flags are set: an item with both IsFloor and
    // IsBeach gets Floor, and a wall item gets Wall whatever its floor flags say.
    if (item->PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE)
        kind = eVtFieldAreaKind::Wall;
    else if (int32_t(item->FloorType) == 0 || item->IsFloor)
        kind = eVtFieldAreaKind::Floor;
    else if (item->IsBeach)
        kind = eVtFieldAreaKind::BeachFloor;
    else
        kind = item->IsFishery ? eVtFieldAreaKind::Fishery : eVtFieldAreaKind::RegionFloor;
    return true;
}
