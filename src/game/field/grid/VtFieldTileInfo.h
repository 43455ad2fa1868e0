// A tile of the loaded field. Its status bits decide who can walk on the tile and what can be placed there.
// VtFieldTileMgr owns the tiles and sets their status bits.
#pragma once

#include <array>

#include "game/field/grid/TileCoord.h"

enum class eVtTileStatus : int32_t {
    None = 0,
    Walkable = 1 << 0,
    RoomFloor = 1 << 1,  // a tile of a room's floor; in StatusByObject, a tile on which an object stands
    RoomFloorSide = 1 << 2,
    RoomWallLeft = 1 << 3,  // an object hangs on the tile if StatusByObject has this flag or RoomWallRight
    RoomWallRight = 1 << 4,
    RoomWallLeftSide = 1 << 5,
    RoomWallRightSide = 1 << 6,
    Door = 1 << 7,
    Stair = 1 << 8,
    Fishery = 1 << 9,
    PlaceableNot = 1 << 10,
    Mine = 1 << 11,
    OutsideWall = 1 << 13,
    Beach = 1 << 14,
    UnUsable = 1 << 15,
    LockByZone = 1 << 16,
    MovableNot = 1 << 17,
    Forest = 1 << 18,
    Carpet = 1 << 19,
    LockByZoneLeft = 1 << 20,
    LockByZoneRight = 1 << 21,
    OutOfLimit = 1 << 30,   // x - y is beyond the field's limits
    OutOfRange = INT32_MIN  // the answer for a place outside the grid; never stored
};

// Where an object may stand.
enum class eVtPlaceOption : int32_t {
    None = 0,
    IsFloor = 1,
    IsWall = 2,
    IsGround = 4,
    IsBeach = 8,
    IsFishery = 16,
    IsCanMove = 32,
    IsStair = 64,
    IsForest = 128,
    IsCarpet = 256,
    IgnoreCheckMove = 512  // the object occupies no tiles and blocks nothing
};
ENUM_TYPE(eVtPlaceOption)

// The kinds of walkers: characters, small animals (FieldObject) and animals of 2 x 2 tiles or more (FieldObject2).
enum class eVtWalkableKind : int32_t { None = 0, CharObject = 1, FieldObject = 2, FieldObject2 = 4 };

template <class T>
concept TileFlags =
    std::is_same_v<T, eVtTileStatus> || std::is_same_v<T, eVtPlaceOption> || std::is_same_v<T, eVtWalkableKind>;
template <TileFlags T>
constexpr T operator|(T a, T b) {
    return T(int32_t(a) | int32_t(b));
}
template <TileFlags T>
constexpr T operator&(T a, T b) {
    return T(int32_t(a) & int32_t(b));
}
template <TileFlags T>
constexpr T operator~(T a) {
    return T(~int32_t(a));
}
template <TileFlags T>
constexpr T& operator|=(T& a, T b) {
    return a = a | b;
}
template <TileFlags T>
constexpr T& operator&=(T& a, T b) {
    return a = a & b;
}
template <TileFlags T>
constexpr bool HasAny(T flags, T wanted) {
    return (flags & wanted) != T::None;
}
template <TileFlags T>
constexpr bool HasAll(T flags, T wanted) {
    return (flags & wanted) == wanted;
}

struct VtFieldTileInfo {
    using enum eVtTileStatus;
    static constexpr eVtTileStatus checkOutOf = OutOfLimit | OutOfRange;
    static constexpr eVtTileStatus checkFieldObjectPlace = RoomFloor | RoomWallLeft | RoomWallRight;
    static constexpr eVtTileStatus checkAreaRoom = RoomFloor | RoomWallLeft | RoomWallRight;
    static constexpr eVtTileStatus checkAreaWall = RoomWallLeft | RoomWallRight;
    static constexpr eVtTileStatus checkAreaRoomSide =
        RoomFloorSide | RoomWallLeftSide | RoomWallRightSide | OutsideWall;
    static constexpr eVtTileStatus checkAreaOther = Mine | UnUsable;
    static constexpr eVtTileStatus checkLock = LockByZone | LockByZoneLeft | LockByZoneRight;

    // Whether a character can walk here. Unlocked doors and stairs are always open to characters.
    static bool CheckWalkableChar(eVtTileStatus statusBase, eVtTileStatus statusArea, eVtTileStatus statusObject);
    // Whether an object that walks, such as an animal, can walk here. Rooms, doors and stairs are closed to it.
    static bool CheckWalkableFieldObj(eVtTileStatus statusBase, eVtTileStatus statusArea, eVtTileStatus statusObject);
    // Whether an object for gathering (CollectFarm) can appear here.
    static bool CheckCollectFarmPos(eVtTileStatus statusBase, eVtTileStatus statusArea, eVtTileStatus statusObject);
    static bool CheckRoomFloor(eVtTileStatus statusBase, eVtTileStatus statusArea, eVtTileStatus statusObject);

    bool IsWalkableChar() const { return CheckWalkableChar(Status, StatusByArea, StatusByObject); }
    bool IsWalkableFieldObj() const { return CheckWalkableFieldObj(Status, StatusByArea, StatusByObject); }
    bool IsCollectFarmPos() const { return CheckCollectFarmPos(Status, StatusByArea, StatusByObject); }
    bool IsRoomFloor() const { return CheckRoomFloor(Status, StatusByArea, StatusByObject); }
    // Treats large animals (FieldObject2) like characters. Only VtPathfinder2D knows where large animals can really
    // walk.
    bool IsWalkable(eVtWalkableKind kind) const {
        return kind == eVtWalkableKind::FieldObject ? IsWalkableFieldObj() : IsWalkableChar();
    }
    // Whether an object with this option may cover the tile. Without `withZoneLocks`, closed zones count as open.
    bool IsCheckPlaceOption(eVtPlaceOption placeOption, TileCoord::eWallKind wallKind, bool withStatusByObject,
                            bool withZoneLocks = true) const;
    // Whether anything could ever be placed here.
    bool IsCheckExportPlaceable() const;
    bool IsStatusByArea(eVtTileStatus status) const { return HasAll(StatusByArea, status); }

    // Sets the tile's coordinate and corners. (x1, y1) and (x2, y2) are opposite corners on the field's plane.
    void SettingRectPos(int32_t coordx, int32_t coordy, float x1, float y1, float x2, float y2,
                        const glm::mat4& localToWorld, float forceZValue);
    // The tile's bottom corner, not its centre.
    const glm::vec3& position() const { return RectPosUnUseZ[0]; }
    int32_t DepthPriority() const { return coordinate.x + coordinate.y; }

    eVtTileStatus Status = Walkable;      // as authored
    eVtTileStatus StatusByArea = None;    // from areas, zone locks and static objects
    eVtTileStatus StatusByObject = None;  // from placed objects
    TileCoord coordinate;
    // The world positions of the corners (x, y), (x, y + 1), (x + 1, y + 1) and (x + 1, y). In RectPosUseZ, the corners
    // lie on the field's tilted plane. In RectPosUnUseZ, all corners have the same z.
    std::array<glm::vec3, 4> RectPosUseZ{}, RectPosUnUseZ{};
};
