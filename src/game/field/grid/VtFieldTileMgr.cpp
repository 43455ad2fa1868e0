/*
 * Builds the grid of the loaded field and keeps its tile status current for walking and placement.
 * Authored bits are set once at creation, area bits are rebuilt from areas, zone locks and static
 * objects, and object bits from the registered objects. Registration, removal and changed
 * footprints only mark the object bits as outdated through objectStatusKind, and a later
 * recalculation uses that to choose between a full and a partial rebuild. The path finder sees new
 * bits only when the tiles are handed to it again, so status must be calculated first.
 */
#include "game/field/grid/VtFieldTileMgr.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/FootprintIndex.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/scenery/VtFieldStaticObject.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"

DESCRIBE(VtTileRect, void, FIELD(Start), FIELD(End))
DESCRIBE(VtFieldTileMgr, Component, FIELD(FieldID), FIELD(FieldRotation), FIELD(RealStartCoord), FIELD(RealEndCoord),
         FIELD(XMinusY_LimitMin), FIELD(XMinusY_LimitMax), FIELD(UnwalkableRects), FIELD(UnwalkableRows),
         FIELD(mScrollAreaLeftTop), FIELD(mScrollAreaRightBottom), FIELD(Field_Zoomfactor), FIELD(Field_ZoomLimit),
         FIELD(Field_ZoomBuffer), FIELD(Field_CameraStart), FIELD(IsAuthoring), FIELD(DontDestoryObject),
         FIELD(EditStartCoord), FIELD(EditEndCoord), FIELD(GamePrefabSavePath), FIELD(Capture_Pos), FIELD(Capture_Size))

Ref<VtFieldTileMgr> VtFieldTileMgr::current;

namespace {

using Status = eVtTileStatus;

// Returns the first live spot in list order that passes the test, or null. The test can rely on
// getting a live spot.
template <class Test>
VtFieldActionCtrl* FindSpot(const std::vector<Ref<VtFieldActionCtrl>>& spots, Test test) {
    for (const Ref<VtFieldActionCtrl>& spot : spots)
        if (spot && test(*spot)) return spot.Get();
    return nullptr;
}

// Whether an object occupies tiles. Objects that are stacked, held by the player or off the field don't.
bool MarksTiles(VtFieldObject& object, bool withProduceDynamic) {
    using enum VtFieldDepthChecker::eLayerKind;
    const VtFieldDepthChecker::eLayerKind layer = object.GetRoomLayerKind();
    if (layer != Furniture_Carpets && layer != Furniture_Flat && layer != Furniture_Floor && layer != Furniture_Wall)
        return false;
    // Objects of kind Produce_Dynamic count only on request, which is why object status exists in
    // two variants and objectStatusKind has to remember which one the tiles hold.
    if (object.ObjectKind == eVtFieldObjectKind::Produce_Dynamic && !withProduceDynamic) return false;
    return !HasAny(object.PlaceOption(), eVtPlaceOption::IgnoreCheckMove);
}

}  // namespace

VtFieldTileMgr::VtFieldTileMgr() : footprints(std::make_unique<FootprintIndex>()) {}
// Defined here, where FootprintIndex is a complete type, because std::unique_ptr needs that to
// delete it.
VtFieldTileMgr::~VtFieldTileMgr() = default;

// The order matters. The manager publishes itself first, so code called during the setup can
// already reach it through `current`. The tiles come before everything that works on them, and the
// path finder comes last because it takes the finished TileInfos.
void VtFieldTileMgr::OnCreated() {
    current = this;
    BuildTiles();
    CalculateFieldPlane();
    const std::vector<VtFieldActionCtrl*> spots = GetNode().GetAllBelow<VtFieldActionCtrl>(true);
    FieldActionCtrlList.assign(spots.begin(), spots.end());
    CollectStaticObjects();
    CollectChildZones();
    for (VtFieldArea* area : GetNode().GetAllBelow<VtFieldArea>(true)) {
        area->Prepare(*this);
        area->SaveDefaultSpriteName();
    }
    UpdateZoneVisible();
    if (!IsAuthoring) PathFinder().Create2DMap(RealStartCoord, RealEndCoord, TileInfos);
}

void VtFieldTileMgr::BuildTiles() {
    if (!SettingRealArea(RealStartCoord, RealEndCoord)) return;
    // The loop takes a copy of the rectangle, because MinMax reorders the corners and the authored
    // field must keep its values.
    for (VtTileRect rect : UnwalkableRects) {
        TileCoord::MinMax(rect.Start, rect.End);
        // The authored End belongs to the rectangle, so one is added to get an exclusive end:
        // Start {2, 3} and End {4, 3} pass {5, 4} and cover x from 2 to 4 in row 3.
        SettingWalkable(false, rect.Start, rect.End.Add({1, 1}));
    }
    // The rows are relative to RealStartCoord. If that is {10, 20}, an 'x' at UnwalkableRows[2][3]
    // closes tile {13, 22}. Characters beyond the grid are ignored, and rows may differ in length.
    for (size_t y = 0; y < UnwalkableRows.size(); ++y)
        for (size_t x = 0; x < UnwalkableRows[y].size(); ++x)
            if (VtFieldTileInfo* tile = GetTileInfo(RealStartCoord.Add({int32_t(x), int32_t(y)})))
                if (UnwalkableRows[y][x] == 'x') tile->Status &= ~Status::Walkable;
    CalculateStatusByBase();
}

void VtFieldTileMgr::CollectStaticObjects() {
    FieldStaticObjectList.clear();
    for (VtFieldObject* object : GetNode().GetAllBelow<VtFieldObject>(true)) {
        auto* scenery = dynamic_cast<VtFieldStaticObject*>(object);
        if (!scenery) {
            // In play, the objects come from registration, so those that were authored below the
            // field are removed. The authoring tool keeps them.
            if (!IsAuthoring) object->GetNode().Destroy();
            continue;
        }
        // A tile's position is its bottom corner, where several tiles meet. The offset moves the
        // lookup point into the tile.
        scenery->SetMyCoord(GetTileCoordByWorldPos(scenery->GetNode().GetPosition() + TileCenterDir(), true));
        scenery->CalculateAreaInfo();
        if (!IsAuthoring) FieldStaticObjectList.push_back(scenery);
    }
}

TileCoord VtFieldTileMgr::RealCenterCoord() const {
    return {(RealStartCoord.x + RealEndCoord.x) / 2, (RealStartCoord.y + RealEndCoord.y) / 2};
}

VtFieldTileInfo* VtFieldTileMgr::GetTileInfo(int32_t arrayNum) {
    // A negative number becomes a huge size_t, so one comparison covers both ends of the range.
    return size_t(arrayNum) < TileInfos.size() ? &TileInfos[size_t(arrayNum)] : nullptr;
}

// A place outside the grid gives OutOfRange whichever words were asked for. It shares no bit with
// Walkable, so a test for Walkable fails there too.
eVtTileStatus VtFieldTileMgr::GetTileStatus(TileCoord coord, bool withBase, bool withArea, bool withFieldObject) const {
    const VtFieldTileInfo* tile = GetTileInfo(coord);
    if (!tile) return Status::OutOfRange;
    return (withBase ? tile->Status : Status::None) | (withArea ? tile->StatusByArea : Status::None) |
           (withFieldObject ? tile->StatusByObject : Status::None);
}

bool VtFieldTileMgr::IsWalkableTile(TileCoord coord) const {
    const VtFieldTileInfo* tile = GetTileInfo(coord);
    return tile && tile->IsWalkableChar();
}

bool VtFieldTileMgr::GetTileWalkableWithArea(TileCoord coord) const {
    const VtFieldTileInfo* tile = GetTileInfo(coord);
    // The authored bits are merged into the area argument because CheckWalkableChar looks for
    // MovableNot, Door and Stair only there. None for the objects makes furniture count as absent.
    return tile && VtFieldTileInfo::CheckWalkableChar(tile->Status, tile->Status | tile->StatusByArea, Status::None);
}

// Asks the objects themselves instead of reading StatusByObject, so the answer is current even
// while the tile words are outdated. The price is a pass over all objects.
eVtTileStatus VtFieldTileMgr::GetTileStatusByFieldObject(TileCoord coord, bool includeInActive) {
    if (!CheckInRealArea(coord)) return Status::OutOfRange;
    Status status = Status::None;
    for (const Ref<VtFieldObject>& object : GetFieldObjects(includeInActive))
        if (object) object->AreaInfo.ApplyStatus(coord, status);
    return status;
}

// Only adds bits, so overlapping areas or objects combine and the caller must clear the word
// beforehand. `word` selects which status word is written, and tiles outside the grid are skipped.
void VtFieldTileMgr::Mark(std::span<const TileCoord> tiles, Status VtFieldTileInfo::* word, Status bits) {
    if (bits == Status::None) return;
    for (const TileCoord coord : tiles)
        if (VtFieldTileInfo* tile = GetTileInfo(coord)) tile->*word |= bits;
}

void VtFieldTileMgr::CalculateStatusByArea(bool ignoreZoneVisible) {
    constexpr auto word = &VtFieldTileInfo::StatusByArea;
    for (VtFieldTileInfo& tile : TileInfos) tile.*word = Status::None;
    for (const Ref<VtFieldArea>& area : FieldAreas()) {
        if (!area) continue;
        const VtFieldAreaInfo& info = area->Info;
        Status inside = Status::None, rim = Status::None;
        info.ApplyInArea(inside);
        info.ApplyInExpandEdge(rim);
        // A lock closes the inside of an area but not its rim. Wall areas get a lock for their own
        // side, so that in a corner the other wall keeps its own state, while other areas get
        // LockByZone.
        if (!ignoreZoneVisible && IsLocked(*area)) {
            const Status wallLock =
                info.WallKind() == TileCoord::eWallKind::Left ? Status::LockByZoneLeft : Status::LockByZoneRight;
            inside |= info.AreaKind == eVtFieldAreaKind::Wall ? wallLock : Status::LockByZone;
        }
        Mark(info.GetTileCoords(), word, inside);
        Mark(info.GetExpandEdgeTileCoords(), word, rim);
    }
    for (const Ref<VtFieldStaticObject>& scenery : FieldStaticObjectList)
        if (scenery && scenery->ObjectKind != eVtFieldObjectKind::Carpet)
            Mark(scenery->AreaInfo.GetTileCoords(), word, Status::UnUsable);
}

void VtFieldTileMgr::CalculateStatusByFieldObject(bool withProduceDynamic) {
    for (VtFieldTileInfo& tile : TileInfos) tile.StatusByObject = Status::None;
    for (const Ref<VtFieldObject>& object : GetFieldObjects(true))
        if (object) ApplyStatusByFieldObject(*object, withProduceDynamic);
    // Records which variant the tiles now hold. While authoring, nothing is recorded, so the
    // overload with a footprint falls back to this full pass.
    if (!IsAuthoring) objectStatusKind = withProduceDynamic;
}

// Rebuilds only the tiles under the footprint. This is right only if no marks outside it are
// outdated, so the footprint must cover every tile that changed.
void VtFieldTileMgr::CalculateStatusByFieldObject(const VtFieldAreaInfo& footprint, bool withProduceDynamic) {
    // An empty objectStatusKind differs from both true and false, so the first call after a
    // registration or removal also rebuilds the whole field.
    if (objectStatusKind != withProduceDynamic) return CalculateStatusByFieldObject(withProduceDynamic);
    for (const TileCoord coord : footprint.GetTileCoords())
        if (VtFieldTileInfo* tile = GetTileInfo(coord)) tile->StatusByObject = Status::None;
    // Clearing may have wiped marks of neighbours that share these tiles, so every object near the
    // footprint is applied again. Its tiles outside the footprint just get the same bits once
    // more. Returning false lets the search go on to the next object.
    footprints->AnyNear(footprint, [&](VtFieldObject& object) {
        ApplyStatusByFieldObject(object, withProduceDynamic);
        return false;
    });
}

void VtFieldTileMgr::ApplyStatusByFieldObject(VtFieldObject& fieldObject, bool withProduceDynamic) {
    if (!MarksTiles(fieldObject, withProduceDynamic)) return;
    Status bits = Status::None;
    fieldObject.AreaInfo.ApplyInObject(bits, fieldObject.ObjectKind);
    Mark(fieldObject.AreaInfo.GetTileCoords(), &VtFieldTileInfo::StatusByObject, bits);
}

// Enough when only areas or zone locks have changed, since the object bits are passed on as they
// are.
void VtFieldTileMgr::UpdatePathFinder() {
    if (IsAuthoring) return;
    CalculateStatusByArea(false);
    PathFinder().SettingWalkables(TileInfos);
}

void VtFieldTileMgr::SettingPathFinder_Walkables(bool withProduceDynamic) {
    if (IsAuthoring) return;
    // Must run before UpdatePathFinder, which hands the tiles over. In the reverse order, the path
    // finder would get the old object bits.
    CalculateStatusByFieldObject(withProduceDynamic);
    UpdatePathFinder();
}

VtPathfinder2D& VtFieldTileMgr::PathFinder() {
    if (!mPathFinder) mPathFinder = GetNode().GetOrAdd<VtPathfinder2D>();
    return *mPathFinder;
}

// Returns false if a live object with this id is already registered. Without
// immediateUpdateStatus, the tiles keep their old object bits until the next calculation, so many
// objects can be added at the cost of one rebuild.
bool VtFieldTileMgr::RegistFieldObject(VtFieldObject& fieldObject, bool immediateUpdateStatus) {
    if (const Ref<VtFieldObject>* known = FieldObjectDic.Find(fieldObject.GetId())) {
        if (*known) return false;
        UnRegistFieldObject(fieldObject, false);  // the entry is outdated, because a pool has reused the object
    }
    FieldObjectDic.Add(fieldObject.GetId(), fieldObject);
    footprints->Put(fieldObject);
    IsChanged_FieldObjects = true;
    objectStatusKind.reset();
    if (immediateUpdateStatus) CalculateStatusByFieldObject(false);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::CalculateLayerKind);
    return true;
}

// An unknown id returns false and leaves the index, the lists and the tile status as they were.
bool VtFieldTileMgr::UnRegistFieldObject(VtFieldObject& fieldObject, bool immediateUpdateStatus) {
    if (!FieldObjectDic.Remove(fieldObject.GetId())) return false;
    footprints->Remove(fieldObject);
    IsChanged_FieldObjects = true;
    objectStatusKind.reset();
    if (immediateUpdateStatus) CalculateStatusByFieldObject(false);
    return true;
}

// The tiles still carry the bits of the removed objects afterwards. The next
// CalculateStatusByFieldObject clears them, and the empty objectStatusKind makes that a full pass.
void VtFieldTileMgr::ClearFieldObjects() {
    objectStatusKind.reset();
    FieldObjectDic.clear();
    footprints = std::make_unique<FootprintIndex>();
    IsChanged_FieldObjects = true;
}

void VtFieldTileMgr::OnFootprintChanged(VtFieldObject& fieldObject) {
    // Without this check, Put would add an object to the index that isn't registered.
    if (!FieldObjectDic.Contains(fieldObject.GetId())) return;
    footprints->Put(fieldObject);
    // Asks with `true`, the wider of the two variants, so a Produce_Dynamic object outdates the
    // status as well. An object that marks no tiles leaves the status valid.
    if (objectStatusKind && MarksTiles(fieldObject, true)) objectStatusKind.reset();
}

// The result refers to a member list that a later call may refill, so don't hold on to it. In
// play, one flag serves both lists, and therefore both are refilled together. While authoring, the
// requested list is collected from the nodes on every call.
const std::vector<Ref<VtFieldObject>>& VtFieldTileMgr::GetFieldObjects(bool ignoreZoneVisible) {
    std::vector<Ref<VtFieldObject>>& result = ignoreZoneVisible ? PlayingFieldObjectsAll : PlayingFieldObjectsWithZone;
    if (IsAuthoring) {
        const std::vector<VtFieldObject*> objects = GetNode().GetAllBelow<VtFieldObject>(ignoreZoneVisible);
        result.assign(objects.begin(), objects.end());
    } else if (std::exchange(IsChanged_FieldObjects, false)) {
        PlayingFieldObjectsAll.clear();
        PlayingFieldObjectsWithZone.clear();
        for (const auto& [id, object] : FieldObjectDic) {
            if (!object) continue;
            PlayingFieldObjectsAll.push_back(object);
            // An id below 1 means no locked zone. The id is read only during a refill, so
            // IsChanged_FieldObjects must be set when it changes.
            if (object->CurrentLockZoneID < 1) PlayingFieldObjectsWithZone.push_back(object);
        }
    }
    return result;
}

// If the ray meets several objects, the order of the list decides, as hit distances aren't
// compared.
VtFieldObject* VtFieldTileMgr::RayCastToObject(eVtRayCastKind kind, const Ray& ray, bool includeInActive) {
    Physics::Hit hit;
    for (const Ref<VtFieldObject>& object : GetFieldObjects(includeInActive))
        if (object && object->RayCast(kind, ray, hit)) return object.Get();
    return nullptr;
}

// Use resultCoord only if an object is returned.
VtFieldObject* VtFieldTileMgr::RayCastToPutonArea(const Ray& ray, bool includeInActive, TileCoord& resultCoord) {
    for (const Ref<VtFieldObject>& object : GetFieldObjects(includeInActive))
        if (object && object->RayCastPutonArea(ray, false, resultCoord)) return object.Get();
    return nullptr;
}

std::vector<VtFieldObject*> VtFieldTileMgr::CheckInFieldObjets(TileCoord coord, bool includeInActive,
                                                               bool wallMousePick) {
    std::vector<VtFieldObject*> found;
    for (const Ref<VtFieldObject>& object : GetFieldObjects(includeInActive))
        if (object && object->AreaInfo.CheckInArea(coord, wallMousePick)) found.push_back(object.Get());
    return found;
}

bool VtFieldTileMgr::IsExistUIModeObject(eVtUIMode uiMode) const {
    const char* name = TypeOf<eVtUIMode>().NameOf(int64_t(uiMode));
    // A spot stores its mode as text, so the comparison is by name. A value without a name gives
    // false before any spot is examined.
    return name && FindSpot(FieldActionCtrlList, [&](const VtFieldActionCtrl& spot) {
               return spot.ActionType == VtFieldActionCtrl::eActionType::UI_BeginMode && spot.UIMode == name;
           });
}

bool VtFieldTileMgr::IsExistCraftingObject(int32_t CraftObjGroupId, int32_t Grade) const {
    if (CraftObjGroupId == 0) return false;
    return FindSpot(FieldActionCtrlList, [&](const VtFieldActionCtrl& spot) {
        if (spot.CraftObjItemId == 0) return false;
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(spot.CraftObjItemId, true);
        // Grade is a minimum, and 0 accepts any grade: with Grade 3, items of grade 3 and 4 match,
        // but not one of grade 2.
        return item && item->ItemGroupId == CraftObjGroupId && (Grade == 0 || int32_t(item->Grade) >= Grade);
    });
}

// Returns the spot itself, or null if the field has none, so the result works both as a test and
// as a target.
VtFieldActionCtrl* VtFieldTileMgr::IsExistVisitMainFieldObject() const {
    return FindSpot(FieldActionCtrlList, [](const VtFieldActionCtrl& spot) {
        return spot.ActionType == VtFieldActionCtrl::eActionType::Visit_MainField;
    });
}

// The coordinates are derived from the positions, so the characters must already be in place.
// Handlers without a character are skipped.
void VtFieldTileMgr::UpdateChildChar_TileCoord() {
    for (VtObjectHandler* handler : GetNode().GetAllBelow<VtObjectHandler>(true))
        if (handler->mCharObject) handler->mCharObject->SetTileCoordByPosition();
}
