/*
 * Gives the flat tile its shape, colour and sorting order, and keeps its collider on the same
 * outline. SetFlatTile takes the footprint from a cache, asks the loaded field for the world
 * corners, and hands them to both the sprite and the collider. The colour functions all end in
 * SetColor, and originColor remembers the colour to which SetOriginColor returns after an edit
 * mode colour. FlatTileColliderCtrl passes collider contacts on to a VtFieldDepthChecker, while
 * drags and zooms go to the camera.
 */
#include "game/field/grid/FlatTileCtrl.h"

#include <map>

#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Angles.h"
#include "engine/scene/Node.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"

DESCRIBE(FlatTileCtrl, VtFieldDepthChecker, FIELD(tile))
DESCRIBE(FlatTileColliderCtrl, Component, FIELD(parentObject))
DESCRIBE_EMPTY(AreaTileCtrl, Component)

namespace {

// The defaulted comparison orders by kind, then width, then height, as std::map needs. A 2 x 1 and
// a 1 x 2 object of one kind therefore have separate entries.
struct FlatTileAreaInfoKey {
    eVtFieldObjectKind ObjectKind;
    int32_t PlaceWidth, PlaceHeight;
    auto operator<=>(const FlatTileAreaInfoKey&) const = default;
};
// GetFieldAreaInfo returns references into this map. Adding entries to a std::map doesn't move the
// others, so a reference stays valid until the reset below clears the map.
std::map<FlatTileAreaInfoKey, VtFieldAreaInfo> AreaInfoDic;

const VtGameReset reset(VtGameReset::Content, [] {
    AreaInfoDic.clear();
    // Debug_Count isn't reset here, because tiles that still exist subtract themselves from it in
    // OnDestroyed.
    FlatTileCtrl::Make_Count = 0;
});

}  // namespace

void FlatTileCtrl::OnCreated() {
    ++Debug_Count;
    VtFieldDepthChecker::OnCreated();
    if (tile) tile->SetSortingLayer(SortingLayer::Carpet);
}

void FlatTileCtrl::OnDestroyed() {
    VtFieldDepthChecker::OnDestroyed();
    --Debug_Count;
}

const VtFieldAreaInfo& FlatTileCtrl::GetFieldAreaInfo(eVtFieldObjectKind kind, int32_t width, int32_t height) {
    // One lookup both finds the entry and adds an empty one if there is none. SettingAreaInfo then
    // fills it just once for each key, until the next reset.
    const auto [entry, isNew] = AreaInfoDic.try_emplace({kind, width, height});
    if (isNew) VtFieldObject::SettingAreaInfo(kind, entry->second, false, TileCoord::zero, width, height);
    return entry->second;
}

void FlatTileCtrl::SetFlatTile(eVtFieldObjectKind objectKind, int32_t width, int32_t height) {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field || !tile) return;
    const VtFieldAreaInfo& area = GetFieldAreaInfo(objectKind, width, height);
    const auto [c0, c1, c2, c3] = field->GetAreaWorldCorners(area, 1, true);
    // The corners run round the outline, which is the order that the collider gets below. The
    // sprite takes them with the last two swapped, so the two lists must not be exchanged: a
    // polygon in the sprite's order would cross itself.
    tile->SetFlatTileInfo(area.AreaKind == eVtFieldAreaKind::Wall, {c0, c1, c3, c2}, tile->GetUVScale(), width, height);
    if (auto* collider = Get<FlatPolygonCollider>())
        collider->SetPoints({glm::vec2(c0), glm::vec2(c1), glm::vec2(c2), glm::vec2(c3)});
}

void FlatTileCtrl::SetTileColor(const CDFieldObject* fieldObject) {
    if (!fieldObject) return;
    const Row<DBC_ItemData> item = fieldObject->ItemData();
    originColor = ObjectManager::GetFlatTileColor(item);
    // The item is tested first because the object may have no item row. Zero alpha hides the
    // carpet's tile and also turns ableFlatMode off below, so that the tile doesn't replace the
    // carpet in the flat view.
    if (item && item->PlaceLocate == Type_ItemPlaceLocateType::FLOORTYPE &&
        item->FloorType == Type_ItemFloorType::CARPET)
        originColor.a = 0;
    SetOriginColor();
    ableFlatMode = originColor.a != 0;
}

void FlatTileCtrl::SetColor(const Color& color) {
    if (tile) tile->SetColor(color);
}

void FlatTileCtrl::SetEditModeColor() {
    if (ObjectManager::instance) SetColor(ObjectManager::instance->SystemColor_Possible);
}

void FlatTileCtrl::SetDisableColor() {
    if (ObjectManager::instance) SetColor(ObjectManager::instance->SystemColor_Impossible);
}

void FlatTileCtrl::SetAngle(float x, float y, float z) { GetNode().SetRotation(Angles::ToTurn({x, y, z})); }

std::array<glm::vec3, 4> FlatTileCtrl::GetColliderBounds() const {
    // Bounds from (0, 0) to (4, 2) give (0, 0), (4, 0), (4, 2) and (0, 2). The third corner has
    // the upper z, and the others have the lower one. Without a collider, all four corners are
    // zero.
    const Collider* collider = Get<FlatPolygonCollider>();
    if (!collider) return {};
    const auto& [min, max] = collider->GetBounds();
    return {min, {max.x, min.y, min.z}, max, {min.x, max.y, min.z}};
}

void FlatTileCtrl::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    // Returning before the increment means that a skipped tile uses up no depth, and the next
    // object sorted gets the number instead.
    if (IsForTutorialArrow || !tile) return;
    tile->SetSortingLayerName(sortinglayerName);
    tile->SetOrder(depth++);
}

void FlatTileCtrl::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3&) {
    // `depth` is this function's own copy, so the increment in SetSpriteDepth doesn't reach the
    // caller.
    SetSpriteDepth(sortinglayerName, depth);
}

void FlatTileCtrl::FurnitureDragHandler(glm::vec2 delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnDragCamera(delta);
}

void FlatTileCtrl::ZoomHandler(float delta) {
    if (CameraCtrl::instance) CameraCtrl::instance->OnWidgetZoom(delta);
}

void FlatTileColliderCtrl::OnCreated() {
    // A parent that is already set is kept. The search upwards is just the default.
    if (!parentObject) parentObject = GetAbove<VtFieldDepthChecker>();
    Collider* collider = Get<Collider>();
    if (!collider) return;
    collider->entered.Add({this, &FlatTileColliderCtrl::OnEntered});
    collider->left.Add({this, &FlatTileColliderCtrl::OnLeft});
}

void FlatTileColliderCtrl::OnEntered(Collider& other) {
    if (parentObject) parentObject->OnOverlapEnter(other.GetAbove<VtFieldDepthChecker>());
}

void FlatTileColliderCtrl::OnLeft(Collider& other) {
    if (parentObject) parentObject->OnOverlapExit(other.GetAbove<VtFieldDepthChecker>());
}
