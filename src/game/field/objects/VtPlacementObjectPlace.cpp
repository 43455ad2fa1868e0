/*
 * Finds where a placed object may stand and moves it there, either on the field's tiles or on top
 * of another object. Tile coordinate and world position are derived from one another. The
 * coordinate counts field tiles while mPutonParent is null and the parent's tiles while it is set,
 * so a change of parent has to come before the move. The corners of the footprint, and from them
 * the arrow positions for editing, are worked out on request.
 */
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "generated/enums/Type_ItemPlaceType.h"

// Wall items skip the floor flags altogether. A movable carpet with IsFloor set gives IsCanMove,
// IsCarpet and IsFloor together.
eVtPlaceOption VtPlacementObject::PlaceOption() const {
    using enum eVtPlaceOption;
    const Row<DBC_ItemData> item = SpawnType() == eVtSpawnType::Field ? dbcItemData() : nullptr;
    if (!item) return None;
    if (item->PlaceType != Type_ItemPlaceType::FUNITURETYPE && item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return None;

    eVtPlaceOption option = item->IsMove ? IsCanMove : None;
    if (item->PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE) {
        option |= IsWall;
    } else {
        if (item->FloorType == Type_ItemFloorType::CARPET) option |= IsCarpet;
        if (item->IsFloor) option |= IsFloor;
        if (item->IsGround) option |= IsGround;
        if (item->IsBeach) option |= IsBeach;
        if (item->IsFishery) option |= IsFishery;
    }
    if (contextData->FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming)
        if (const CDFarm* farm = CurrentFarm(); farm && farm->CurrentStatus() != CDFarm::eStatus::Complete)
            option |= IgnoreCheckMove;
    return option;
}

// Both sides must be at least 2 for FieldObject2: a 1x3 object is still FieldObject, a 2x2 one is
// not.
eVtWalkableKind VtPlacementObject::MyWalkableKind() const {
    return PlaceWidth < 2 || PlaceHeight < 2 ? eVtWalkableKind::FieldObject : eVtWalkableKind::FieldObject2;
}

// Reads the coordinate as a tile of the parent if there is one, otherwise as a field tile. With
// neither, the position stays as it is.
void VtPlacementObject::MoveToTile() {
    if (mPutonParent)
        SetRayPosition(mPutonParent->GetPutonPosByTileCoord(MyCoord()));
    else if (VtFieldTileMgr* field = MyTileMgr())
        SetRayPosition(field->GetWorldPosByTileCoord(MyCoord(), eVtFieldZValue::Object));
    UpdatePutonChildren();
}

void VtPlacementObject::MoveTo(TileCoord tile) {
    SetMyCoord(tile);
    MoveToTile();
}

void VtPlacementObject::SetPositionByMyCoord() {
    if (contextData) MoveTo(contextData->GetBaseTileCoord());
}

void VtPlacementObject::SetMyCoordByPosition() {
    VtFieldTileMgr* field = MyTileMgr();
    // An object on a parent is left out, because a field coordinate would overwrite the one that
    // counts the parent's tiles.
    if (field && !mPutonParent) SetMyCoord(field->GetTileCoordByWorldPos(RayPosition() + field->TileCenterDir(), true));
}

void VtPlacementObject::SetParentKeys(int64_t clientKey, int64_t uniqueKey) {
    contextData->Parent_ClientKey = clientKey;
    contextData->Parent_UniqueKey = uniqueKey;
}

void VtPlacementObject::RevertPosition() {
    if (!contextData) return;
    // The parent comes back before SetPositionByMyCoord runs, since MoveToTile uses it to choose
    // between parent tiles and field tiles.
    SetPutonParent(LastPutonParent.Get());
    SetParentKeys(LastParentClientKey, LastParentUniqueKey);
    SetIsFlip(contextData->isFlip);
    if (ObjectManager::instance) GetNode().SetParent(&ObjectManager::instance->GetNode());
    SetPositionByMyCoord();
}

bool VtPlacementObject::CheckFieldObjectMove(TileCoord coord, bool includeInActive) {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return false;
    const TileCoord own = MyCoord();
    // The tile manager gets the object rather than a coordinate, so the candidate is set just for
    // the check and the old one restored.
    SetMyCoord(coord);
    const bool fits = field->CheckFieldObjectMove(*this, includeInActive);
    SetMyCoord(own);
    return fits;
}

std::optional<TileCoord> VtPlacementObject::GetNearPlacementTileCoord(TileCoord firstCoord, int32_t maxFindSide) {
    const VtFieldTileMgr* field = MyTileMgr();
    if (!field) return std::nullopt;
    TileCoord tempCoord;
    // Checks the grid's bounds first: most tiles of a wide search lie outside them.
    const auto fits = [&](int32_t dx, int32_t dy) {
        tempCoord = firstCoord.Add({dx, dy});
        return field->CheckInRealArea(tempCoord) && CheckFieldObjectMove(tempCoord, false);
    };
    if (fits(0, 0)) return tempCoord;
    // Walks square rings outwards, 8 tiles in ring 1 and 16 in ring 2. Within a ring the order is
    // fixed, so a corner such as (-1, -1) is tried before (0, -1). With maxFindSide 0, only
    // firstCoord is tried.
    for (int32_t ring = 1; ring <= maxFindSide; ++ring) {
        for (int32_t dx = -ring; dx <= ring; ++dx)
            if (fits(dx, -ring)) return tempCoord;
        // The sides leave out the corners, which belong to the two full rows: in ring 2, dy runs
        // from -1 to 1.
        for (const int32_t dx : {-ring, ring})
            for (int32_t dy = 1 - ring; dy < ring; ++dy)
                if (fits(dx, dy)) return tempCoord;
        for (int32_t dx = -ring; dx <= ring; ++dx)
            if (fits(dx, ring)) return tempCoord;
    }
    return std::nullopt;
}

VtFieldObject* VtPlacementObject::GetPutonFieldObject(const glm::vec3& checkputOnRayPos,
                                                      TileCoord& checkPutonTileCoord) const {
    VtFieldTileMgr* field = MyTileMgr();
    const Camera* camera = Camera::GetMain();
    if (!field || !camera) return nullptr;
    // Goes to the screen and back, so that the ray meets what the player sees at this point.
    const Ray ray = camera->ScreenRay(camera->WorldToScreen(checkputOnRayPos));
    return field->RayCastToPutonArea(ray, true, checkPutonTileCoord);
}

void VtPlacementObject::CheckPutOnParent() {
    if (!contextData) return;
    // Must be read before the parent changes, because the old parent's flip is still needed for
    // the comparison and for stepping down.
    const bool isOnFlipped = mPutonParent && mPutonParent->IsFlip();
    VtFieldObject* below = nullptr;
    TileCoord tile;
    VtFieldTileMgr* field = MyTileMgr();
    if (field && ObjectKind == eVtFieldObjectKind::Furniture_Floor && PutonAreaKind == eVtPutonAreaKind::Child) {
        below = GetPutonFieldObject(RayPosition() + field->TileCenterDir() / 2.f, tile);
        // A second probe closer to the object's position, made only if the first one finds
        // nothing.
        if (!below) below = GetPutonFieldObject(RayPosition() + field->TileCenterDir() / 4.f, tile);
    }

    // A flipped parent mirrors the objects that stand on it. To keep the look of this object, flip this object, too.
    if (VtPlacementObject* parent = below ? below->Get<VtPlacementObject>() : nullptr; parent && parent->contextData) {
        const bool flipsDiffer = parent->IsFlip() != isOnFlipped;
        // Flips before asking for a free tile, so that the object is tested the way it would stand
        // there.
        if (flipsDiffer) ObjectFlip(false);
        if (const std::optional<TileCoord> free = parent->CheckPutonChildByExpand(*this, tile))
            return StandOn(*parent, *free);
        // The parent had no room, so the trial flip is taken back.
        if (flipsDiffer) ObjectFlip(false);
    }
    // Off a flipped parent the mirroring ends, and the object flips itself to look the same as
    // before.
    if (isOnFlipped) ObjectFlip(false);
    SetPutonParent(nullptr);
    SetParentKeys(0, 0);
}

void VtPlacementObject::StandOn(VtPlacementObject& parent, TileCoord tile) {
    // MoveTo needs the new parent already set, or it would take the tile for a field tile.
    SetPutonParent(&parent);
    SetParentKeys(parent.FieldObject_ClientKey(), parent.FieldObject_UniqueKey());
    MoveTo(tile);
    SettingDepth(Field, "StandOn");
}

bool VtPlacementObject::StandBeside(const VtPlacementObject& other) {
    VtPlacementObject* parent = other.mPutonParent ? other.mPutonParent->Get<VtPlacementObject>() : nullptr;
    if (!contextData || !parent || !parent->contextData) return false;
    const bool wasFlip = IsFlip();
    SetIsFlip(other.IsFlip());  // so that both objects face the same way
    std::vector<TileCoord> free = parent->PutonAreaInfo.GetTileCoords();
    std::erase_if(free, [&](TileCoord tile) { return !parent->CheckAddPutonChild2(*this, tile); });
    // std::ranges::min must not get an empty range, so this case leaves first and restores the
    // flip.
    if (free.empty()) {
        SetIsFlip(wasFlip);
        return false;
    }
    // The smallest SqrMagnitude to the other object wins, and on a tie the tile that comes first
    // in the list.
    StandOn(*parent, std::ranges::min(free, {}, [&](TileCoord tile) { return tile.SqrMagnitude(other.MyCoord()); }));
    return true;
}

bool VtPlacementObject::ObjectFlip(bool setArrow) {
    SetIsFlip(!IsFlip());
    if (setArrow && EditAreaCtrl::instance) {
        PlaceEditArrows();
        EditAreaCtrl::instance->SetArrowAngle(placeLocate, IsRealFlip());
    }
    return true;
}

void VtPlacementObject::PlaceEditArrows() {
    if (EditAreaCtrl::instance && IsHeld()) EditAreaCtrl::instance->SetArrrowsPosition(GetPositionForArrow());
}

// The result refers to flatTilePosArray, which the next call writes again.
const std::array<glm::vec3, 4>& VtPlacementObject::GetPositionForFlatTile() {
    const bool isWall = ObjectKind == eVtFieldObjectKind::Furniture_Wall;
    if (mPutonParent && !isWall) {
        // The offsets turn tiles into outer corners: if all four area tiles are (4, 7), the
        // corners are (4, 7), (4, 8), (5, 8) and (5, 7).
        const TileCoord corners[] = {AreaInfo.StartCoord, AreaInfo.Mid0.Add({0, 1}), AreaInfo.EndCoord.Add({1, 1}),
                                     AreaInfo.Mid1.Add({1, 0})};
        for (size_t i = 0; i < 4; ++i)
            flatTilePosArray[i] = {glm::vec2(mPutonParent->GetPutonPosByTileCoord(corners[i])), RayPosition().z};
        return flatTilePosArray;
    }
    const VtFieldTileMgr* field = MyTileMgr();
    const auto take = [&](size_t point, TileCoord tile, size_t corner) {
        // Without tile information, the point keeps its value from an earlier call.
        if (const VtFieldTileInfo* info = field ? field->GetTileInfo(tile) : nullptr)
            flatTilePosArray[point] = info->RectPosUnUseZ[corner];
    };
    take(0, AreaInfo.StartCoord, 0);
    // A flip swaps points 1 and 3, while 0 and 2 stay where they are.
    take(IsRealFlip() ? 3 : 1, AreaInfo.Mid0, isWall ? 2 : 1);
    take(2, AreaInfo.EndCoord, 2);
    take(IsRealFlip() ? 1 : 3, AreaInfo.Mid1, isWall ? 0 : 3);
    return flatTilePosArray;
}

std::array<glm::vec3, 4> VtPlacementObject::GetPositionForArrow() {
    const std::array<glm::vec3, 4>& corners = GetPositionForFlatTile();
    std::array<glm::vec3, 4> arrowPosArray;
    // Each arrow sits halfway along an edge: corners (0, 0) and (2, 0) give (1, 0). The modulo
    // closes the loop from corner 3 to corner 0.
    for (size_t i = 0; i < 4; ++i) arrowPosArray[i] = (corners[i] + corners[(i + 1) % 4]) / 2.f;
    // The corners taken from a parent's tiles ignore the flip, so the order is turned round here.
    if (mPutonParent && IsRealFlip()) std::ranges::reverse(arrowPosArray);
    return arrowPosArray;
}

VtFieldArea* VtPlacementObject::GetCurrentFieldArea() const {
    if (!MyTileMgr()) return nullptr;
    const std::vector<VtFieldArea*> areas = MyTileMgr()->CheckInAreas(MyCoord(), true, true);
    return areas.empty() ? nullptr : areas.front();
}

glm::vec3 VtPlacementObject::GetColliderCenter() const { return col ? col->GetBounds().Center() : glm::vec3(0); }

float VtPlacementObject::GetHeight() const {
    Renderer* renderer = MyRenderer();
    return renderer ? renderer->GetBounds().Size().y : 0;
}

// Changes only the stored base coordinate. The object itself moves once SetPositionByMyCoord is
// called. If no tile is found, the old coordinate stays.
bool VtPlacementObject::TakeNewGatherTile(Type_GatherFarmType kind) {
    if (!contextData || !MyTileMgr()) return false;
    const std::vector<TileCoord> tiles = MyTileMgr()->GetNewGatherFarmTileCoords(kind, 1);
    if (!tiles.empty()) contextData->SetBaseTileCoord(tiles.front());
    return !tiles.empty();
}
