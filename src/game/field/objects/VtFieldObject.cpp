/*
 * Keeps a grid object's footprint, mirroring, stacked children and hit tests in step while the
 * object is created, pooled and moved. SetIsFlip is the centre: it mirrors the node, has
 * CalculateAreaInfo rebuild the footprint and report it to the tile manager, and then passes the
 * change on to the stacked children. Frames are on demand: RequestFrames enables the updater,
 * which runs UpdateFrame until it returns false. A touch passes RayCast first, with some
 * tolerance, while ShowsAt tests the picture itself. OnDespawned clears the links to other objects
 * before the object is used again.
 */
#include "game/field/objects/VtFieldObject.h"

#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "net/VtNetRandom.h"

// Updates a field object in every frame. This component is enabled only while the object has something to do.
class VtFieldObjectUpdater final : public Component {
    CLASS_TYPE(VtFieldObjectUpdater)

    void OnFrame() override {
        // RequestFrames adds the updater to the object's own node, where Get looks for the object.
        // A RequestFrames call made inside an UpdateFrame that returns false has no effect,
        // because the updater is disabled afterwards.
        if (!Get<VtFieldObject>()->UpdateFrame()) SetEnabled(false);
    }
};

// The numbers repeat the enum values in the header, so the two lists must change together.
ENUM_VALUES(eVtFieldObjectKind, {"Carpet", 0}, {"Furniture_Wall", 1}, {"Furniture_Floor", 2}, {"Produce_Static", 3},
            {"Produce_Dynamic", 4}, {"CollectFarm", 5})
ENUM_VALUES(eVtFrontSide, {"LEFT", 0}, {"RIGHT", 1})
ENUM_VALUES(eVtPutonAreaKind, {"None", 0}, {"Floor", 1}, {"Wall", 2}, {"Child", 3})
DESCRIBE_EMPTY(VtFieldObjectPutOn, Component)
DESCRIBE_EMPTY(VtFieldObjectUpdater, Component)
DESCRIBE(VtFieldObject, VtFieldDepthTrigger, FIELD(PresetItemID), FIELD(PresetCreateIndex), FIELD(ObjectKind),
         FIELD(IsFlatFloor), FIELD(IsUseDirSkin), FIELD(mIsFlip), FIELD(PlaceWidth), FIELD(PlaceHeight),
         FIELD(underDrawObjects), FIELD(MyDrawObject), FIELD(MyFoodEmptyObject), FIELD(overDrawObjects),
         FIELD(overEffectDrawObjects), FIELD(UpgradeEffectObject), FIELD(MirroredObject), FIELD(CameraTargetTrans),
         FIELD(m_PutonRoot), FIELD(m_PutonTrans), FIELD(PutonAreaKind), FIELD(PutonAreaInfo), FIELD(PutonAreaWidth),
         FIELD(PutonAreaHeight), FIELD(Cover))

namespace {

// Sets an area's kind and corner tiles. On a wall, the tile above (x, y) is (x + 1, y + 1).
void SetShape(VtFieldAreaInfo& area, bool isWall, bool isFlip, TileCoord start, int32_t width, int32_t height) {
    // The span leads from the first tile to the last, so a floor area of width 2 and height 3 has
    // the span (2, 1): three tiles along x, two along y. A wall of the same size has the span (4,
    // 2).
    TileCoord span = isWall ? TileCoord{width + height - 1, height - 1} : TileCoord{height - 1, width - 1};
    if (isFlip) std::swap(span.x, span.y);
    area.Init(isWall ? eVtFieldAreaKind::Wall : eVtFieldAreaKind::Floor, start, start.Add(span));
}

// A sprite whose collection is missing or of another type counts as not additive, since
// dynamic_cast then gives null.
bool IsAdditive(const SpriteRenderer& sprite) {
    const auto* collection = dynamic_cast<const kit2dSpriteCollectionData*>(sprite.GetCollection().Get());
    return collection && collection->ShaderType == kit2dSpriteCollectionData::eShaderType::Additive;
}

}  // namespace

void VtFieldObject::PrepareForUI(Node& copy) {
    for (SpriteRenderer* sprite : copy.GetAllBelow<SpriteRenderer>(true))
        if (IsAdditive(*sprite)) sprite->GetNode().SetActive(false);
    for (VtFieldActionCtrl* spot : copy.GetAllBelow<VtFieldActionCtrl>(true)) spot->SetEnabled(false);
}

// A copy without a VtFieldObject on its root stays as it is. The spawn type UI keeps the object
// out of the depth sort, because IsUseDepthChecker accepts only Field.
void VtFieldObject::SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID) {
    VtFieldObject* object = copy.Get<VtFieldObject>();
    if (!object) return;
    object->SetSpawnType(eVtSpawnType::UI);
    object->SpawnUI_ItemID = SpawnUI_ItemID;
}

void VtFieldObject::OnCreated() {
    VtFieldDepthTrigger::OnCreated();
    // Must run before SetIsFlip below, which calls InitPutonTrans.
    FindPutonTrans();
    for (VtFieldActionCtrl* spot : GetNode().GetAllBelow<VtFieldActionCtrl>()) mActionCtrls.emplace_back(spot);
    SetSpawnType(GetNode().GetLayer() == VtGameLayer::UI ? eVtSpawnType::UI : eVtSpawnType::Field);
    if (VtSkelAnimControl* control = SkelAnimControl()) {
        control->OnOwnerCreated();
        // UpdateFrame is what moves the effects, so an added effect has to wake an idle object.
        control->OnEffectAdded.AddOnce({this, &VtFieldObject::RequestFrames});
    }
    if (UpgradeEffectObject) UpgradeEffectObject->SetActive(false);
    InitSortingOrderInfos();
    // A template can mirror an object by the flag or by a negative x scale. Having both still
    // means one flip. The call also calculates the first footprint, even if nothing is flipped.
    SetIsFlip(mIsFlip || GetNode().GetLocalScale().x < 0);
    // The draw kind starts as AlwaysDraw, so this counts as a change and applies the visibility to
    // the parts for the first time.
    SetCurrentDrawKind(eVtFieldObjectDrawKind::Normal);
}

void VtFieldObject::OnInitSkelAnimControl() { SkelAnimControl()->IsUseDirSkinName = IsUseDirSkin; }

void VtFieldObject::OnEnabled() {
    VtFieldDepthTrigger::OnEnabled();
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control) return;
    control->OnOwnerEnabled();
    if (!mIsSpriteActive) SetSpriteActive(false);  // hides the skeleton that OnOwnerEnabled has shown
    RequestFrames();
}

void VtFieldObject::OnSpawned() {
    VtFieldDepthTrigger::OnSpawned();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnSpawned();
}

// The updater is created on the first request, so an object that needs no frames doesn't carry
// one.
void VtFieldObject::RequestFrames() {
    if (!updater) updater = GetNode().GetOrAdd<VtFieldObjectUpdater>();
    updater->SetEnabled(true);
}

// Without effects that follow the skeleton, one frame is enough: it places the children, and the
// updater goes back to sleep.
bool VtFieldObject::UpdateFrame() {
    UpdatePutonChildren();
    VtSkelAnimControl* control = SkelAnimControl();
    if (control) control->UpdateEffectTransform();
    return control && control->HasFollowingEffects();
}

void VtFieldObject::OnDespawned() {
    VtFieldDepthTrigger::OnDespawned();
    InitActionCtrls();
    SetSpawnType(eVtSpawnType::Pool);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnDespawned();
    // Loops over the new list from PutonChildren, because SetPutonParent changes this object's own
    // list of children during the loop.
    for (VtFieldObject* child : PutonChildren()) child->SetPutonParent(nullptr);
    mPutonChildArray.clear();
    SetPutonParent(nullptr);
    // The memory of the last parent must go too, or RevertPosition could put the reused object
    // back on a parent from its previous use.
    LastPutonParent = nullptr;
    LastParentClientKey = LastParentUniqueKey = 0;
    ClearStayTriggerByDespawn();
    OwnerHandler = nullptr;
    IsIgnoreSetSpriteDepth = false;
}

void VtFieldObject::OnDisabled() {
    VtFieldDepthTrigger::OnDisabled();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDisabled();
}

void VtFieldObject::OnDestroyed() {
    VtFieldDepthTrigger::OnDestroyed();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDestroyed();
    OwnerHandler = nullptr;
}

void VtFieldObject::SettingAreaInfo(eVtFieldObjectKind objectKind, VtFieldAreaInfo& areaInfo, bool isFlip,
                                    TileCoord startCoord, int32_t placeWidth, int32_t placeHeight) {
    SetShape(areaInfo, objectKind == eVtFieldObjectKind::Furniture_Wall, isFlip, startCoord, placeWidth, placeHeight);
}

void VtFieldObject::SettingPutonAreaInfo(eVtPutonAreaKind putonAreaKind, VtFieldAreaInfo& areaInfo, bool isFlip,
                                         TileCoord startCoord, int32_t areaWidth, int32_t areaHeight) {
    SetShape(areaInfo, putonAreaKind == eVtPutonAreaKind::Wall, isFlip, startCoord, areaWidth, areaHeight);
}

void VtFieldObject::CalculateAreaInfo() {
    const bool isFlip = IsRealFlip();
    SettingAreaInfo(ObjectKind, AreaInfo, isFlip, MyCoord(), PlaceWidth, PlaceHeight);
    // Passes the area's own start tile back in, so only the size and the orientation of the
    // surface are calculated again.
    SettingPutonAreaInfo(PutonAreaKind, PutonAreaInfo, isFlip, PutonAreaInfo.StartCoord, PutonAreaWidth,
                         PutonAreaHeight);
    // The parent draws its children in sorted order, and a changed footprint can change that
    // order.
    if (mPutonParent) mPutonParent->mPutonChildIsDirty = true;
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return;
    // The offset from the object's own tile to the middle of its footprint. With the left tile (5,
    // 7), the right tile (8, 5) and the own tile (5, 5), it is (6.5, 6) - (5, 5) = (1.5, 1).
    const glm::vec2 middle =
        GetLeftTileCoordinate().Add(GetRightTileCoordinate()).GetVector2() * 0.5f - MyCoord().GetVector2();
    CenterAddPos = field->Field_LocalToWorld({Constants::TILE_SIZE_X * middle.x, Constants::TILE_SIZE_Y * middle.y, 0});
    // Comes last, so that the tile manager sees the new areas and the new CenterAddPos.
    field->OnFootprintChanged(*this);
}

// CollectFarm is the only kind without IsCanMove. A number outside the enum gives None, which
// allows no place.
eVtPlaceOption VtFieldObject::PlaceOptionOf(eVtFieldObjectKind objectKind) {
    using enum eVtPlaceOption;
    switch (objectKind) {
        case eVtFieldObjectKind::Carpet:
            return IsFloor | IsGround | IsCanMove | IsCarpet;
        case eVtFieldObjectKind::Furniture_Wall:
            return IsWall | IsCanMove;
        case eVtFieldObjectKind::Furniture_Floor:
            return IsFloor | IsCanMove;
        case eVtFieldObjectKind::Produce_Static:
        case eVtFieldObjectKind::Produce_Dynamic:
            return IsGround | IsCanMove;
        case eVtFieldObjectKind::CollectFarm:
            return IsGround | IsBeach | IsForest;
    }
    return None;
}

std::optional<TileCoord> VtFieldObject::FindNearSurroundCoord(eVtWalkableKind walkableKind,
                                                              TileCoord startCoord) const {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return std::nullopt;
    const VtFieldObject& onGround = mPutonParent ? *mPutonParent : *this;
    const std::vector<TileCoord> around =
        field->PathFinder().GetSurroundTileCoords(walkableKind, onGround.GetFloorTileCoords(), true);
    if (around.empty()) return std::nullopt;
    // The list must not be empty here, hence the check above. Of several tiles at the same
    // distance, the first one wins.
    return std::ranges::min(around, {}, [startCoord](TileCoord tile) { return tile.SqrMagnitude(startCoord); });
}

void VtFieldObject::SetIsFlip(bool flip) {
    const bool wasFlip = std::exchange(mIsFlip, flip);
    // Must be read after mIsFlip has its new value. The flips of object and parent cancel out: a
    // flipped object on a flipped parent is shown unflipped.
    const bool isRealFlip = IsRealFlip();
    // Comparing with wasFlip isn't enough, because IsRealFlip also changes when the parent is flipped.
    const bool wasRealFlip = std::exchange(isShownFlipped, isRealFlip);
    glm::vec3 scale = GetNode().GetLocalScale();
    // Sets the sign from the absolute value, so repeated calls with the same flip don't mirror the
    // object back.
    scale.x = isRealFlip ? -std::abs(scale.x) : std::abs(scale.x);
    const bool isWall = ObjectKind == eVtFieldObjectKind::Furniture_Wall;
    // An unflipped wall object faces RIGHT and any other unflipped object faces LEFT; a flip
    // reverses both.
    mFrontSide = isRealFlip != isWall ? eVtFrontSide::RIGHT : eVtFrontSide::LEFT;
    GetNode().SetLocalScale(scale);
    if (MirroredObject) MirroredObject->SetActive(isRealFlip);
    CalculateAreaInfo();
    InitPutonTrans();
    if (isRealFlip != wasRealFlip) initBalloonPos = false;

    if (VtSkelAnimControl* control = SkelAnimControl()) {
        if (IsUseDirSkin) control->SetIsDirLeft(mFrontSide == eVtFrontSide::LEFT);
        if (isRealFlip != wasRealFlip) control->UpdateEffectMirror();
    }
    for (VtFieldObject* child : PutonChildren()) {
        // The child keeps its own flag, but the call makes it evaluate IsRealFlip again with the
        // parent's new flip.
        child->SetIsFlip(child->mIsFlip);
        // The surface's axes have swapped, so a child on tile (2, 0) moves to (0, 2). This depends
        // on the object's own flag, as a mere refresh from its parent must leave the tiles alone.
        if (flip != wasFlip) child->SetMyCoord({child->MyCoord().y, child->MyCoord().x});
    }
    UpdatePutonChildren();
}

// Unflipped means facing left, so the flag is wrong exactly when it equals isDirLeft. Otherwise
// the costly SetIsFlip is skipped.
void VtFieldObject::SettingDirLeftByLocalScale(bool isDirLeft) {
    if (IsDynamicObject() && mIsFlip == isDirLeft) SetIsFlip(!isDirLeft);
}

bool VtFieldObject::IsHeld() const {
    return ObjectManager::instance && ObjectManager::instance->attachObject() == this;
}

VtFieldDepthChecker::eLayerKind VtFieldObject::GetRoomLayerKind() {
    if (SpawnType() != eVtSpawnType::Field) return eLayerKind::NoSetting;
    // Tested before IsHeld, so an object that still has a parent stays in the layer for stacked
    // objects even while it is held.
    if (mPutonParent) return eLayerKind::Furniture_Puton;
    if (IsHeld()) return eLayerKind::EditMode_AttachObject;
    switch (ObjectKind) {
        case eVtFieldObjectKind::Carpet:
            return eLayerKind::Furniture_Carpets;
        case eVtFieldObjectKind::Furniture_Wall:
            return eLayerKind::Furniture_Wall;
        case eVtFieldObjectKind::Furniture_Floor:
        case eVtFieldObjectKind::Produce_Static:
        case eVtFieldObjectKind::Produce_Dynamic:
        case eVtFieldObjectKind::CollectFarm:
            return eLayerKind::Furniture_Floor;
    }
    return eLayerKind::NoSetting;
}

// The growth test runs after the base class has filled `hit`, so `hit` can hold a point even if
// the result is false.
bool VtFieldObject::RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) {
    return CurrentLockZoneID <= 0 && VtFieldDepthTrigger::RayCast(kind, ray, hit) && HasGrownTo(hit.point, FingerReach);
}

bool VtFieldObject::HasGrownTo(const glm::vec3& point, float reach) const {
    if (!SkelFront || IsHeld()) return true;
    const Bounds plant = SkelFront->GetBounds();
    // Bounds without width mean that the skeleton has no picture yet. The collider's hit then
    // counts unchanged.
    const bool isLoaded = plant.max.x > plant.min.x;
    // Widens the bounds by `reach` on each side: a plant from x = 1 to 3 with a reach of 0.3
    // accepts 0.7 to 3.3.
    return !isLoaded || Rect{plant.min.x - reach, plant.min.y - reach, plant.max.x - plant.min.x + 2 * reach,
                             plant.max.y - plant.min.y + 2 * reach}
                            .Contains(point);
}

VtFieldDepthChecker* VtFieldObject::RayCastOver(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) {
    // Goes from front to back, the reverse of the order in which SetSpriteDepth hands out depths,
    // so the frontmost part wins.
    for (const DrawParts* parts : {&overEffectDrawSortingOrderInfos, &overDrawSortingOrderInfos})
        for (auto part = parts->rbegin(); part != parts->rend(); ++part)
            if (VtFieldDepthChecker* found = part->RayCastOver(kind, ray, hit)) return found;
    return nullptr;
}

// Whether a tap at this point hits the object's picture. Outside edit mode, a carpet counts as ground and is never hit.
bool VtFieldObject::ShowsAt(const Physics::Hit& hit) const {
    if (IsHeld()) return true;
    if (ObjectKind == eVtFieldObjectKind::Carpet && !ObjectManager::IsEditing()) return false;
    // Uses no finger tolerance: a point 0.2 beside the plant passes RayCast but fails here. The
    // cover is tested in the collider's local space, so `hit` needs a collider.
    return HasGrownTo(hit.point, 0) && Cover.Shows(glm::vec2(hit.collider->GetNode().ToLocal(hit.point)));
}

std::vector<VtFieldActionCtrl*> VtFieldObject::ActionCtrls() const {
    std::vector<VtFieldActionCtrl*> spots;
    // Spots are collected once in OnCreated, so a reference may have become empty since then.
    for (const Ref<VtFieldActionCtrl>& spot : mActionCtrls)
        if (spot) spots.push_back(spot.Get());
    return spots;
}

std::vector<VtFieldActionCtrl*> VtFieldObject::GetUsableActionCtrls() const {
    std::vector<VtFieldActionCtrl*> spots = ActionCtrls();
    std::erase_if(spots, [](const VtFieldActionCtrl* spot) { return !spot->IsEnabled() || spot->AttachedHandler(); });
    return spots;
}

VtFieldActionCtrl* VtFieldObject::GetRandomUsableActionCtrl(const std::vector<VtFieldActionCtrl*>& noHandlerList) {
    // With a single spot, no random number is drawn.
    if (noHandlerList.size() == 1) return noHandlerList[0];
    return noHandlerList[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(noHandlerList.size())))];
}

void VtFieldObject::InitActionCtrls() {
    for (VtFieldActionCtrl* spot : ActionCtrls()) spot->SetAttachedHandler(nullptr);
}
