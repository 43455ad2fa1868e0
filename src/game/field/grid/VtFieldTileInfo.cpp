/*
 * Decides from status bits who may walk on a tile and what may be placed there. The walking tests
 * take the authored, area and object words separately, so a caller can leave one out or merge two.
 * The placement tests merge the authored and area words, treat placed objects as a separate
 * question, and then branch into wall rules and floor rules. Most refusals come before the bits
 * that grant access, so a lock or limit wins over a permission.
 */
#include "game/field/grid/VtFieldTileInfo.h"

ENUM_VALUES(eVtPlaceOption, {"None", 0}, {"IsFloor", 1}, {"IsWall", 2}, {"IsGround", 4}, {"IsBeach", 8},
            {"IsFishery", 16}, {"IsCanMove", 32}, {"IsStair", 64}, {"IsForest", 128}, {"IsCarpet", 256},
            {"IgnoreCheckMove", 512})

namespace {

using enum eVtTileStatus;
using Info = VtFieldTileInfo;
using Option = eVtPlaceOption;
using eWallKind = TileCoord::eWallKind;

// The three words are merged because one out-of-limit bit in any of them is enough.
bool IsOutside(eVtTileStatus base, eVtTileStatus area, eVtTileStatus object) {
    return HasAny(base | area | object, Info::checkOutOf);
}

// Whether a tile is on the rim of a room, and not inside another room.
bool IsRoomSide(eVtTileStatus status) {
    return !HasAny(status, Info::checkAreaRoom) && HasAny(status, Info::checkAreaRoomSide);
}

// Returns the bits of StatusByObject that keep a new object off the tile. Furniture and a carpet may share a tile, but
// two carpets may not.
eVtTileStatus Occupants(Option option, eWallKind wallKind) {
    // A wall object looks only at the bit of its own side. In a corner, RoomWallLeft from one
    // object therefore doesn't stop another on the right wall.
    if (wallKind != eWallKind::None) return wallKind == eWallKind::Left ? RoomWallLeft : RoomWallRight;
    return HasAny(option, Option::IsCarpet) ? Carpet : Info::checkFieldObjectPlace;
}

// With eWallKind::None, the two side checks don't apply, and either wall bit satisfies the last
// line.
bool FitsWall(eVtTileStatus status, eWallKind wallKind) {
    if (wallKind == eWallKind::Right && !HasAny(status, RoomWallRight)) return false;
    if (wallKind == eWallKind::Left && !HasAny(status, RoomWallLeft)) return false;
    // In a corner, a tile belongs to two walls. If only one wall is locked, the tile can be used for the other wall.
    if (HasAny(status, LockByZoneRight) && !HasAny(status, RoomWallLeft)) return false;
    if (HasAny(status, LockByZoneLeft) && !HasAny(status, RoomWallRight)) return false;
    return HasAny(status, Info::checkAreaWall);
}

bool FitsFloor(eVtTileStatus status, Option option) {
    if (HasAny(status, Info::checkAreaWall)) return false;
    const auto offers = [&](eVtTileStatus ground, Option wish) {
        return HasAny(status, ground) && HasAny(option, wish);
    };
    // Forest isn't excluded here, so a forest tile accepts IsGround as well as IsForest. A beach
    // tile needs IsBeach, and IsGround alone is refused there.
    const bool isPlainGround = !HasAny(status, RoomFloor | Fishery | Beach);
    return (isPlainGround && HasAny(option, Option::IsGround)) || offers(RoomFloor, Option::IsFloor) ||
           offers(Beach, Option::IsBeach) || offers(Forest, Option::IsForest) || offers(Fishery, Option::IsFishery);
}

}  // namespace

bool VtFieldTileInfo::CheckWalkableChar(eVtTileStatus statusBase, eVtTileStatus statusArea,
                                        eVtTileStatus statusObject) {
    if (IsOutside(statusBase, statusArea, statusObject) || HasAny(statusArea, MovableNot | checkLock)) return false;
    // This must stay after the lock test and before the rest: a door or stair is open even if the
    // base isn't Walkable or an object stands on it, but not if its zone is locked.
    if (HasAny(statusArea, Door | Stair)) return true;
    return HasAny(statusBase, Walkable) && !HasAny(statusObject, checkFieldObjectPlace) &&
           !HasAny(statusArea, checkAreaWall | checkAreaOther) && !IsRoomSide(statusArea);
}

bool VtFieldTileInfo::CheckWalkableFieldObj(eVtTileStatus statusBase, eVtTileStatus statusArea,
                                            eVtTileStatus statusObject) {
    // Animals also avoid tiles on which nothing may be placed. Otherwise the animals would count as misplaced objects.
    constexpr eVtTileStatus closed =
        MovableNot | PlaceableNot | checkLock | Door | Stair | checkAreaRoom | checkAreaRoomSide | checkAreaOther;
    return HasAny(statusBase, Walkable) && !IsOutside(statusBase, statusArea, statusObject) &&
           !HasAny(statusArea, closed) && !HasAny(statusObject, checkFieldObjectPlace);
}

// Unlike CheckWalkableFieldObj, this test doesn't look at zone locks, doors or stairs.
bool VtFieldTileInfo::CheckCollectFarmPos(eVtTileStatus statusBase, eVtTileStatus statusArea,
                                          eVtTileStatus statusObject) {
    return HasAny(statusBase, Walkable) && !IsOutside(statusBase, statusArea, statusObject) &&
           !HasAny(statusArea, MovableNot | PlaceableNot | checkAreaRoom | checkAreaRoomSide) &&
           !HasAny(statusObject, checkFieldObjectPlace);
}

bool VtFieldTileInfo::CheckRoomFloor(eVtTileStatus statusBase, eVtTileStatus statusArea, eVtTileStatus statusObject) {
    return HasAny(statusBase, Walkable) && !IsOutside(statusBase, statusArea, statusObject) &&
           !HasAny(statusArea, MovableNot | Stair);
}

bool VtFieldTileInfo::IsCheckPlaceOption(eVtPlaceOption placeOption, eWallKind wallKind, bool withStatusByObject,
                                         bool withZoneLocks) const {
    if (withStatusByObject && HasAny(StatusByObject, Occupants(placeOption, wallKind))) return false;
    eVtTileStatus status = Status | StatusByArea;
    // Clears the lock bits in the local copy only, so the tile itself stays locked.
    if (!withZoneLocks) status &= ~checkLock;

    if (!HasAny(status, Walkable) || IsRoomSide(status)) return false;
    // LockByZone closes the tile here. The left and right wall locks are left to FitsWall, because
    // a corner tile may have just one locked side.
    if (HasAny(status, checkOutOf | PlaceableNot | UnUsable | LockByZone)) return false;
    if (HasAny(status, Door) && !HasAny(placeOption, Option::IsCarpet)) return false;  // a carpet may lie in a doorway
    if (HasAny(status, Stair) && !HasAny(placeOption, Option::IsStair)) return false;
    // IsWall takes precedence: an option with both IsWall and IsFloor is tested against the wall
    // rules alone.
    return HasAny(placeOption, Option::IsWall) ? FitsWall(status, wallKind) : FitsFloor(status, placeOption);
}

// Placed objects and zone locks are left out, as both can change during play.
bool VtFieldTileInfo::IsCheckExportPlaceable() const {
    const eVtTileStatus status = Status | StatusByArea;
    return HasAny(status, Walkable) && !HasAny(status, checkOutOf | UnUsable | PlaceableNot | Door | Stair);
}

void VtFieldTileInfo::SettingRectPos(int32_t coordx, int32_t coordy, float x1, float y1, float x2, float y2,
                                     const glm::mat4& localToWorld, float forceZValue) {
    coordinate = {coordx, coordy};
    const glm::vec2 corners[] = {{x1, y1}, {x1, y2}, {x2, y2}, {x2, y1}};
    for (size_t i = 0; i < 4; ++i) {
        RectPosUseZ[i] = localToWorld * glm::vec4(corners[i], 0, 1);
        // Keeps the world x and y and replaces only z: a corner at (1, 2, 3.5) with forceZValue 0
        // becomes (1, 2, 0).
        RectPosUnUseZ[i] = {glm::vec2(RectPosUseZ[i]), forceZValue};
    }
}
