/*
 * Ties a field object's tile coordinate, world position, status and skeleton animation together.
 * The methods that place the object turn a tile into a coordinate and a position, then set the
 * status Stand, which may notify OwnerHandler. Movement goes through the node from MoveTransform,
 * while the ray and balloon positions start from the object's own node. The animation control is
 * made on demand by SkelAnimControl, so callers check its result for null.
 */
#include "game/field/grid/VtFieldDepthTrigger.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/References.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "ui/render/VtRendererClippingByWidget.h"

DESCRIBE(VtFieldDepthTrigger, VtFieldDepthChecker, FIELD(SkelFront), FIELD(SkelBack), FIELD(BalloonTargetTrans),
         FIELD(BalloonTargetPosition), FIELD(ProgressTargetPosition), FIELD(CharTargetPosition))

HANDLERS(VtFieldDepthTrigger, HANDLER(OnSpawned), HANDLER(OnDespawned))

VtFieldDepthTrigger::VtFieldDepthTrigger() = default;
// Destroying the unique_ptr member needs the complete type VtSkelAnimControl, which the include
// above supplies.
VtFieldDepthTrigger::~VtFieldDepthTrigger() = default;

void VtFieldDepthTrigger::OnDespawned() {
    for (const auto& clipping : GetClippingByWidgets(false))
        if (clipping) clipping->OnDespawned();
}

// Without skeletons nothing is stored, so a later call tries again and succeeds once SkelFront or
// SkelBack is set. The pointer is stored before InitAnimControl, because GetSkelAnimControl
// dereferences it without a check and the control receives this object as its owner.
VtSkelAnimControl* VtFieldDepthTrigger::SkelAnimControl() {
    if (!mSkelAnimControl && (SkelFront || SkelBack)) {
        mSkelAnimControl = std::make_unique<VtSkelAnimControl>();
        mSkelAnimControl->InitAnimControl(*this, SkelFront, SkelBack);
        OnInitSkelAnimControl();
    }
    return mSkelAnimControl.get();
}

void VtFieldDepthTrigger::SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind,
                                             int32_t instID) {
    // The fields are set before the control is asked for. It gets no values as arguments, and the
    // ISkelAnimOwner getters such as CashingKind return these fields.
    m_IsCashingMode = useCashing;
    m_IsCashingClearAtReset = isCashingClearAtReset;
    m_CashingKind = kind;
    m_CashingInstID = instID;
    if (VtSkelAnimControl* control = SkelAnimControl()) control->InitSkelMeshCashingInfo();
}

void VtFieldDepthTrigger::SetCurrentStatus(eStatus status) {
    if (status == mCurrentStatus) return;
    // During this call CurrentStatus() still returns the old status. A status that the handler
    // sets from here is overwritten by the next line.
    if (OwnerHandler) OwnerHandler->OnFieldDepthTriggerStatusChanged(mCurrentStatus, status);
    mCurrentStatus = status;
}

// With an OwnerHandler, GetPosition and RayPosition read different nodes, so don't use one in
// place of the other.
Node& VtFieldDepthTrigger::MoveTransform() const { return OwnerHandler ? OwnerHandler->GetNode() : GetNode(); }
glm::vec3 VtFieldDepthTrigger::GetPosition() const { return MoveTransform().GetPosition(); }
void VtFieldDepthTrigger::SetPosition(const glm::vec3& pos) { MoveTransform().SetPosition(pos); }
glm::vec3 VtFieldDepthTrigger::RayPosition() const { return GetNode().GetPosition(); }
void VtFieldDepthTrigger::SetRayPosition(const glm::vec3& pos) { GetNode().SetPosition(pos); }

glm::vec3 VtFieldDepthTrigger::BalloonPosition() {
    const glm::vec3 own = RayPosition();
    // The cached position holds while the object is within 0.001 units of where it was computed
    // (1e-6 is the squared distance). Small steps add up, because lastMyPoos stays put until the
    // limit is passed. A change of the target or the colliders alone isn't noticed until the
    // object moves or initBalloonPos is cleared.
    if (initBalloonPos && glm::dot(own - lastMyPoos, own - lastMyPoos) <= 1e-6f) return lastBalloonPos;
    initBalloonPos = true;
    lastMyPoos = own;
    if (BalloonTargetTrans) return lastBalloonPos = BalloonTargetTrans->GetPosition();
    // A zero offset counts as not set, and the search goes on to the colliders.
    if (BalloonTargetPosition != glm::vec3(0)) return lastBalloonPos = own + BalloonTargetPosition;
    if (MyColliders().empty()) return lastBalloonPos = GridCenterPosition();
    Bounds all;
    for (const Ref<Collider>& collider : MyColliders()) {
        if (!collider) continue;
        all.Add(collider->GetBounds().min);
        all.Add(collider->GetBounds().max);
    }
    // A third of the height above the middle: colliders from y = 0 to y = 3 give 1.5 + 1 = 2.5.
    return lastBalloonPos = all.Center() + glm::vec3(0, all.Size().y / 3, 0);
}

bool VtFieldDepthTrigger::SetCoordinateByTileInfo(const VtFieldTileInfo* tileInfo) {
    if (!tileInfo || tileInfo->coordinate == MyCoord()) return false;
    SetMyCoord(tileInfo->coordinate);
    return true;
}

bool VtFieldDepthTrigger::SetCoordinateByTileCoord(TileCoord coord) {
    return MyTileMgr() && SetCoordinateByTileInfo(MyTileMgr()->GetTileInfo(coord));
}

bool VtFieldDepthTrigger::SetTileCoordByPosition() {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return false;
    // An object on a tile stands at its bottom corner, where tiles meet. Adding TileCenterDir
    // moves the looked-up point into the tile.
    const TileCoord coord = field->GetTileCoordByWorldPos(GetPosition() + field->TileCenterDir(), true);
    if (coord == MyCoord()) return false;
    SetMyCoord(coord);
    SetCurrentStatus(eStatus::Stand);
    return true;
}

void VtFieldDepthTrigger::SetPositionByTileInfo(const VtFieldTileInfo* tileInfo) {
    if (!tileInfo) return;
    SetCoordinateByTileInfo(tileInfo);
    VtFieldTileMgr* field = MyTileMgr();
    SetPosition(field ? field->GetWorldPosByTileCoord(tileInfo->coordinate, eVtFieldZValue::Object)
                      : tileInfo->position());
    // The status comes last, so a handler notified here already finds the new coordinate and
    // position.
    SetCurrentStatus(eStatus::Stand);
}

void VtFieldDepthTrigger::SetPositionByTileCoord(TileCoord coord, bool withDirLook) {
    if (!MyTileMgr()) return;
    // The old position must be read before the move, because the direction is the difference: from
    // (0, 0) to (2, 1) the object looks along (2, 1).
    const glm::vec3 before = GetPosition();
    VtSkelAnimControl* control = SkelAnimControl();
    if (control) control->DropPose();
    SetPositionByTileInfo(MyTileMgr()->GetTileInfo(coord));
    if (control && withDirLook) control->SetDir(GetPosition() - before);
}

void VtFieldDepthTrigger::SetPositionByNodeID(int32_t id) {
    if (MyTileMgr()) SetPositionByTileInfo(MyTileMgr()->GetTileInfo(id));
}

void VtFieldDepthTrigger::CalculateAreaInfo() {
    // The z of 0 lets GridCenterPosition keep the z of the object's node. Without a tile manager,
    // the old value stays.
    if (VtFieldTileMgr* field = MyTileMgr()) CenterAddPos = {glm::vec2(field->TileCenterDir()), 0};
}

// Stores the values that IsSameSpriteDepth compares. `depth` is a reference, but it is left
// unchanged here.
void VtFieldDepthTrigger::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    SortingLayerName = sortinglayerName;
    SortingOrder = depth;
}

void VtFieldDepthTrigger::SetLayerRecursively(int layer) {
    VtFieldDepthChecker::SetLayerRecursively(layer);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetLayerRecursively(layer);
}

void VtFieldDepthTrigger::OnChangeSpawnType(eVtSpawnType spawnType) {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpawnType(spawnType);
}

glm::vec3 VtFieldDepthTrigger::GetLossyScale() const { return GetNode().GetScale(); }

glm::vec3 VtFieldDepthTrigger::GetLocalScale() const { return GetNode().GetLocalScale(); }

void VtFieldDepthTrigger::SetLocalScale(const glm::vec3& scale, bool isDirLeft) {
    GetNode().SetLocalScale(scale);
    // Runs after the scale is set, so an override of this hook can read the new scale.
    SettingDirLeftByLocalScale(isDirLeft);
}

void VtFieldDepthTrigger::OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName,
                                          const std::string& nextStateName) {
    if (OwnerHandler) OwnerHandler->OnSkelAnimEvent(animEvent, prevStateName, nextStateName);
}

void VtFieldDepthTrigger::SetBalloonPosition(const glm::vec3& position) {
    initBalloonPos = true;
    // BalloonPosition compares against this position. Without it, the next call could take the
    // object for moved and replace the given position.
    lastMyPoos = RayPosition();
    lastBalloonPos = position;
}
