/*
 * Holds the tile grid's placement in the world and converts between tile, local, world and screen
 * positions. The matrices and the plane are calculated at the first request and then kept; the
 * Field_ getters for them check InitFieldPlane for this. Screen positions are cast onto the plane
 * as rays, then go through worldToLocal and are divided by the tile size. The way back multiplies
 * by the tile size and applies localToWorld. CalculateFieldPlane also passes the new placement on
 * to the tile rectangles and the field objects.
 */
#include "core/settings/Constants.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Angles.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldObject.h"

namespace {

constexpr float TileX = Constants::TILE_SIZE_X, TileY = Constants::TILE_SIZE_Y;

// A tile coordinate stands for a grid point, so the result is a corner of the tile and not its
// middle: {2, 3} becomes local (2 * TileX, 3 * TileY, 0).
glm::vec3 ToWorld(const glm::mat4& localToWorld, TileCoord point) {
    return localToWorld * glm::vec4(TileX * float(point.x), TileY * float(point.y), 0, 1);
}

}  // namespace

void VtFieldTileMgr::CalculateFieldPlane() {
    // Set this before anything else, because CalculateGridRectPos calls back into this method
    // while the flag is false, and the two would recurse without end.
    InitFieldPlane = true;
    // The root node's matrix, but with FieldRotation in place of the node's own rotation.
    const Node& root = GetNode();
    const glm::mat4 parent = root.GetParent() ? root.GetParent()->GetMatrix() : glm::mat4(1);
    // Points are scaled first, then turned, then moved, and only then taken through the parent's
    // matrix.
    localToWorld =
        glm::scale(glm::translate(parent, root.GetLocalPosition()) * glm::mat4_cast(Angles::ToTurn(FieldRotation)),
                   root.GetLocalScale());
    worldToLocal = glm::inverse(localToWorld);
    // From here on the getters return the stored matrices without calculating them, so both must
    // be set before the corners are requested.
    const Quad corners = RealWorldCorners();
    FieldPlane = Plane::Through(corners[0], corners[1], corners[2]);
    CalculateGridRectPos();
    // The loop walks its own vector, so a call that changes the manager's list of objects can't
    // invalidate the iteration.
    for (const Ref<VtFieldObject>& object : std::vector(GetFieldObjects(true)))
        if (object) object->SettingPutonAreaRotation(FieldRotation);
}

void VtFieldTileMgr::CalculateGridRectPos() {
    // CalculateFieldPlane calls this method again once the matrices are ready, so the rectangles
    // are still filled.
    if (!InitFieldPlane) return CalculateFieldPlane();
    const float z = Field_PlaneWorldPos().z;
    // TileInfos is stored row by row and must hold mGapCoord.x * mGapCoord.y entries. With
    // mGapCoord {4, 3}, row 2 and column 1 is entry 2 * 4 + 1 = 9.
    VtFieldTileInfo* tile = TileInfos.data();
    for (int32_t row = 0; row < mGapCoord.y; ++row) {
        for (int32_t column = 0; column < mGapCoord.x; ++column, ++tile) {
            const auto [x, y] = RealStartCoord.Add({column, row});
            tile->SettingRectPos(x, y, TileX * float(x), TileY * float(y), TileX * float(x + 1), TileY * float(y + 1),
                                 localToWorld, z);
        }
    }
}

const glm::mat4& VtFieldTileMgr::Field_LocalToWorldMatrix() {
    if (!InitFieldPlane) CalculateFieldPlane();
    return localToWorld;
}

const glm::mat4& VtFieldTileMgr::Field_WorldToLocalMatrix() {
    if (!InitFieldPlane) CalculateFieldPlane();
    return worldToLocal;
}

Plane VtFieldTileMgr::Field_Plane() {
    if (!InitFieldPlane) CalculateFieldPlane();
    return FieldPlane;
}

glm::vec3 VtFieldTileMgr::Field_LocalToWorld(const glm::vec3& localPos) {
    return Field_LocalToWorldMatrix() * glm::vec4(localPos, 1);
}

glm::vec3 VtFieldTileMgr::Field_WorldToLocal(const glm::vec3& worldPos) {
    return Field_WorldToLocalMatrix() * glm::vec4(worldPos, 1);
}

glm::vec3 VtFieldTileMgr::Field_PlaneWorldPos() { return GetNode().GetPosition(); }

// The middle of tile {0, 0} as a world position, with the field's translation included.
glm::vec3 VtFieldTileMgr::TileCenterDir() { return Field_LocalToWorld({TileX * 0.5f, TileY * 0.5f, 0}); }

glm::vec3 VtFieldTileMgr::GridPointToWorld(TileCoord point) { return ToWorld(Field_LocalToWorldMatrix(), point); }

glm::vec3 VtFieldTileMgr::GetWorldPosByTileCoord(TileCoord coord, eVtFieldZValue zValueType) {
    glm::vec3 position = GridPointToWorld(coord);
    // Every kind except Original replaces the height on the tilted grid with the root node's z;
    // Object then adds its offset to that.
    if (zValueType != eVtFieldZValue::Original) position.z = Field_PlaneWorldPos().z;
    if (zValueType == eVtFieldZValue::Object) position.z += Constants::FIELD_OBJECT_Z_VALUE;
    return position;
}

TileCoord VtFieldTileMgr::GetTileCoordByLocalPos(const glm::vec3& localPos) {
    TileCoord coord;
    // Rounds down instead of towards zero. Half a tile left of the origin gives -0.5, which must
    // become column -1, not column 0.
    coord.SetVector2({std::floor(localPos.x / TileX), std::floor(localPos.y / TileY)});
    return coord;
}

TileCoord VtFieldTileMgr::GetTileCoordByLocalPos(const glm::vec3& localPos, glm::vec3& remainPos) {
    const TileCoord coord = GetTileCoordByLocalPos(localPos);
    // The rest is measured from the tile's lower corner: a local x of 2.25 * TileX gives column 2
    // and a rest of 0.25 * TileX. The z of `remainPos` is left as it was.
    remainPos.x = localPos.x - TileX * float(coord.x);
    remainPos.y = localPos.y - TileY * float(coord.y);
    return coord;
}

TileCoord VtFieldTileMgr::GetTileCoordByScreenPos(glm::vec2 screenPos) {
    const Camera* camera = Camera::GetMain();
    const std::optional<glm::vec3> hit = camera ? RayCastToPlane(camera->ScreenRay(screenPos)) : std::nullopt;
    // Without a main camera or a hit, this yields the tile at the world origin. A hit already lies
    // on the plane, so it needs no second cast.
    return GetTileCoordByWorldPos(hit.value_or(glm::vec3(0)), false);
}

TileCoord VtFieldTileMgr::GetTileCoordByWorldPos(const glm::vec3& worldPos, bool shotRayCast) {
    const glm::vec3 onPlane = shotRayCast ? RayCastToPlane(worldPos).value_or(worldPos) : worldPos;
    return GetTileCoordByLocalPos(Field_WorldToLocal(onPlane));
}

VtFieldTileInfo* VtFieldTileMgr::GetTileInfoByWorldPos(const glm::vec3& worldPos) {
    return GetTileInfo(GetTileCoordByWorldPos(worldPos, true));
}

VtFieldTileInfo* VtFieldTileMgr::GetTileInfoByScreenPos(glm::vec2 screenPos, TileCoord& tileCoord,
                                                        TileCoord& floorCoord, bool ignoreZoneVisible) {
    VtFieldTileInfo* tile = GetTileInfo(GetTileCoordByScreenPos(screenPos));
    // Both output coordinates stay unwritten when there is no tile.
    if (!tile) return nullptr;
    tileCoord = floorCoord = tile->coordinate;
    if (!HasAny(tile->StatusByArea, VtFieldTileInfo::checkAreaWall | eVtTileStatus::OutsideWall)) return tile;

    using enum eVtFieldAreaKind;
    const std::vector<VtFieldArea*> areas =
        CheckInAreas(tileCoord, ignoreZoneVisible, false, {Wall, Stair, OutSideWall});
    const bool hasStair =
        std::ranges::any_of(areas, [](const VtFieldArea* area) { return area->Info.AreaKind == Stair; });
    // On a wall, the floor coordinate comes from the first area found. If a stair is among the
    // areas, it stays equal to the tile's own coordinate.
    if (!areas.empty() && !hasStair) floorCoord = areas.front()->Info.GetFloorCoord(tileCoord);
    return tile;
}

std::optional<glm::vec3> VtFieldTileMgr::RayCastToPlane(const Ray& ray) { return Field_Plane().RayCast(ray); }

// Changes only the z of `worldPos`, because the field's camera looks along z.
std::optional<glm::vec3> VtFieldTileMgr::RayCastToPlane(const glm::vec3& worldPos) {
    const Plane plane = Field_Plane();
    // Such a plane runs along z, so no single z belongs to the point, and the division below would
    // blow up.
    if (std::abs(plane.normal.z) < 1e-6f) return std::nullopt;
    const glm::vec2 point = worldPos;
    // Solves dot(normal, p) + distance = 0 for z. With normal (0, 0.6, 0.8), distance -4 and y =
    // 2, z is -(-4 + 1.2) / 0.8 = 3.5.
    return glm::vec3(point, -(plane.distance + glm::dot(glm::vec2(plane.normal), point)) / plane.normal.z);
}

VtFieldTileMgr::Quad VtFieldTileMgr::GetAreaWorldCorners(const VtFieldAreaInfo& areaInfo, int32_t expand,
                                                         bool localZValueIsZero) {
    return GetAreaWorldCorners(areaInfo.WallKind() != TileCoord::eWallKind::None, areaInfo.StartCoord,
                               areaInfo.EndCoord, expand, localZValueIsZero);
}

VtFieldTileMgr::Quad VtFieldTileMgr::GetAreaWorldCorners(bool isWall, TileCoord startCoord, TileCoord endCoord,
                                                         int32_t expand, bool localZValueIsZero) {
    Quad corners = GetAreaWorldCorners(Field_LocalToWorldMatrix(), isWall, startCoord, endCoord, expand);
    if (localZValueIsZero)
        for (glm::vec3& corner : corners) corner.z = Field_PlaneWorldPos().z;
    return corners;
}

VtFieldTileMgr::Quad VtFieldTileMgr::GetAreaWorldCorners(const glm::mat4& localToWorld, bool isWall,
                                                         TileCoord startCoord, TileCoord endCoord, int32_t expand) {
    TileCoord::MinMax(startCoord, endCoord);
    // Only the end is expanded. A floor from {1, 1} to {3, 2} with `expand` 1 gets the corners {1,
    // 1}, {4, 1}, {4, 3} and {1, 3}, which takes in the last row and column.
    const TileCoord far = endCoord.Add({expand, expand});
    TileCoord second{far.x, startCoord.y}, fourth{startCoord.x, far.y};
    if (isWall) {
        // GetWallKind works from the unexpanded end, so the expansion must be added to `fourth`
        // again afterwards.
        TileCoord::GetWallKind(startCoord, endCoord, fourth, second);
        fourth = fourth.Add({expand, expand});
    }
    return {ToWorld(localToWorld, startCoord), ToWorld(localToWorld, second), ToWorld(localToWorld, far),
            ToWorld(localToWorld, fourth)};
}

VtFieldTileMgr::Quad VtFieldTileMgr::GridCornersToWorld(TileCoord start, TileCoord end) {
    // These corners run round the rectangle in the opposite direction to the floor corners of
    // GetAreaWorldCorners.
    return {GridPointToWorld(start), GridPointToWorld({start.x, end.y}), GridPointToWorld(end),
            GridPointToWorld({end.x, start.y})};
}

VtFieldTileMgr::Quad VtFieldTileMgr::RealAxisXY() {
    // These are two line segments and not an outline: the first two points span the x axis, the
    // last two the y axis.
    return {GridPointToWorld({RealStartCoord.x, 0}), GridPointToWorld({RealEndCoord.x, 0}),
            GridPointToWorld({0, RealStartCoord.y}), GridPointToWorld({0, RealEndCoord.y})};
}

VtFieldTileMgr::Quad VtFieldTileMgr::GetScrollLimitCorners() const {
    if (!mScrollAreaLeftTop || !mScrollAreaRightBottom) return {};
    const glm::vec2 a = mScrollAreaLeftTop->GetPosition(), b = mScrollAreaRightBottom->GetPosition();
    return {{{a.x, a.y, 0}, {b.x, a.y, 0}, {b.x, b.y, 0}, {a.x, b.y, 0}}};
}
