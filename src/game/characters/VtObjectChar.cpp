/*
 * Ties a character's skeletons to the field: it passes life-cycle events on to the skeleton
 * control and derives sorting orders, tint and layer kind. CalculateAreaInfo stores the status of
 * the tile, and GetRoomLayerKind reads that status later, so the layer kind is only as fresh as
 * the last area calculation. The character is also listed at a stair and at a farming target, and
 * both links must be undone through LeaveStair and SetFarmingTargetPlacementObject, not by
 * clearing the fields. Despawning drops these links along with the owner and the click callbacks.
 */
#include "game/characters/VtObjectChar.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/dress/ICharLook.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldStair.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

DESCRIBE(VtObjectChar, VtFieldDepthTrigger, FIELD(MoveSpeed), FIELD(StartAniState), FIELD(StartAttachedSkin),
         FIELD(m_AllowStartAniState), FIELD(StartDirIsLeft), FIELD(StartDirIsFront), FIELD(IsUseDirSkin))

void VtObjectChar::OnCreated() {
    VtFieldDepthTrigger::OnCreated();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerCreated();
}

void VtObjectChar::OnInitSkelAnimControl() {
    VtSkelAnimControl& control = *SkelAnimControl();
    control.SetIsDirLeft(StartDirIsLeft);
    control.SetIsDirFront(StartDirIsFront);
    control.IsUseDirSkinName = IsUseDirSkin;
    control.SetMaterialNull_Is_DrawSkip(true);
}

void VtObjectChar::OnEnabled() {
    VtFieldDepthTrigger::OnEnabled();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerEnabled();
    if (!IsUseDepthChecker()) return;
    ResetRoomLayerKind();
    // The flag CalculateLayerKind is added only if the kind differs from the one applied last.
    // Otherwise the depth is set within the current grouping.
    const bool isRegrouped = CurrentRoomLayerKind() != LastApplyRoomLayerKind;
    SettingDepth(isRegrouped ? DynamicObject | CalculateLayerKind : DynamicObject, "VtObjectChar.Enabled");
}

void VtObjectChar::OnSpawned() {
    VtFieldDepthTrigger::OnSpawned();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnSpawned();
}

void VtObjectChar::OnFirstFrame() {
    if (m_AllowStartAniState) PlayStartAniState(true);
}

// Moves the effects to the character. This happens late in the frame, when the character has already moved.
void VtObjectChar::OnLateFrame() {
    if (IsUseDepthChecker()) ResetRoomLayerKind();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->UpdateEffectTransform();
}

void VtObjectChar::OnDisabled() {
    VtFieldDepthTrigger::OnDisabled();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDisabled();
}

void VtObjectChar::OnDespawned() {
    VtFieldDepthTrigger::OnDespawned();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnDespawned();
    SetSpriteVisibleColor(eVisibleColor::InGame, Color(1));  // the character may have faded away
    if (VtSkelAnimWanderInfo* wandering = Get<VtSkelAnimWanderInfo>()) wandering->StopWandering();
    StopMoveRoutine();  // also hides the marker on the walk's goal
    StopByPath();
    LeaveStair();
    ClearStayTriggerByDespawn();
    OwnerHandler = nullptr;
    // Goes through the setter, so that the object also removes this character from its list of
    // farmers.
    SetFarmingTargetPlacementObject(nullptr);
    OnClickNPC = OnClickPlayer = nullptr;
    CurrentTileStatus = eVtTileStatus::None;
}

void VtObjectChar::OnDestroyed() {
    VtFieldDepthTrigger::OnDestroyed();
    LeaveStair();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDestroyed();
    OwnerHandler = nullptr;
}

void VtObjectChar::Dress(const ICharLook& look) const {
    // Works on the skeletons directly and so needs no skeleton control. Either skeleton may be
    // null.
    for (const Ref<SkeletonAnimation>& skeleton : {SkelFront, SkelBack})
        if (skeleton) VtSkelAnimControl::Dress(*skeleton, look);
}

void VtObjectChar::InitObject(const ICharLook& look) {
    Char_Kind = look.GetCharKind();
    Char_ID = look.GetCharID();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetLook(look);
}

void VtObjectChar::InitObjectColor(const ICharLook& look) {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetLookColor(look);
}

void VtObjectChar::InitByLoadingScene() {
    StartAniState = "walk01";
    StartAttachedSkin.clear();
    PlayStartAniState(true);
}

void VtObjectChar::PlayStartAniState(bool allowLateUpdate) {
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control) return;
    control->SetAttachedSkinAtAniState(StartAniState, StartAttachedSkin);
    control->SetAniState(StartAniState, ePlayType::AutoSetting, true, true, "", allowLateUpdate);
}

// Sets three sorting orders: for effects behind the character, for the character, and for effects in front.
void VtObjectChar::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = depth;
    // The base class takes `back` by reference and may raise it, so the later orders are counted
    // from its result. If depth is 10 and the base class leaves `back` at 11, the skeletons get
    // 12, the front effects 13, and MyLastSortingOrder becomes 14. Without skeletons, the front
    // effects get 12. The caller's depth then moves past all of these by the gap.
    int32_t back = depth + 1;
    VtFieldDepthTrigger::SetSpriteDepth(sortinglayerName, back);
    SetSkeletonDepth(sortinglayerName, back + 1);
    const int32_t front = back + (SkelFront || SkelBack ? 2 : 1);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpriteDepth(sortinglayerName, back, front);
    MyLastSortingOrder = front + 1;
    depth = MyLastSortingOrder + Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}

void VtObjectChar::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    // Here the character takes up a single sorting order, so its first and last orders are equal
    // and depth isn't advanced for the caller.
    MyStartSortingOrder = MyLastSortingOrder = depth;
    SetSkeletonDepth(sortinglayerName, depth);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpriteZPos(sortinglayerName, depth, zPos);
}

void VtObjectChar::SetSkeletonDepth(const std::string& sortinglayerName, int32_t depth) {
    // The handler learns the order even if the character has no skeleton.
    if (OwnerHandler) OwnerHandler->SettingSortingOrderOnlyValue(sortinglayerName, depth);
    for (const Ref<SkeletonAnimation>& skeleton : {SkelFront, SkelBack})
        if (skeleton) skeleton->SetSpriteDepth(sortinglayerName, depth);
}

Color VtObjectChar::GetSpriteVisibleColor(eVisibleColor kind) const {
    if (kind == eVisibleColor::InGame) return InGameVisibleColor;
    return kind == eVisibleColor::Field ? FieldVisibleColor : Color(1);
}

void VtObjectChar::SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {
    if (kind == eVisibleColor::InGame) InGameVisibleColor = newVisibleColor;
    if (kind == eVisibleColor::Field) FieldVisibleColor = newVisibleColor;
    // The two colours are stored apart and multiplied here, so that a change of one, such as a
    // fade, doesn't overwrite the other.
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetTintColor(FieldVisibleColor * InGameVisibleColor);
}

const VtFieldDepthChecker* VtObjectChar::WorksAt() const { return mFarmingTargetPlacementObject.Get(); }

void VtObjectChar::SetFarmingTargetPlacementObject(VtPlacementObject* object) {
    if (mFarmingTargetPlacementObject == object) return;
    // The field is already null when the old object is told. If that object calls this setter with
    // null in turn, the test above returns at once and nothing is removed twice.
    if (const Ref<VtPlacementObject> before = std::exchange(mFarmingTargetPlacementObject, nullptr))
        before->RemoveFarmingActionChar(*this);
    mFarmingTargetPlacementObject = object;
    if (object) object->AddFarmingActionChar(*this);
}

void VtObjectChar::CalculateAreaInfo() {
    VtFieldDepthTrigger::CalculateAreaInfo();
    const VtFieldTileInfo* tile = MyTileMgr() ? MyTileMgr()->GetTileInfo(MyCoord()) : nullptr;
    // Both the tile's own status and the status from its area count. Outside the grid the status
    // is None, which GetRoomLayerKind treats as neither stair nor wall.
    CurrentTileStatus = tile ? tile->Status | tile->StatusByArea : eVtTileStatus::None;
    AreaInfo.Init(eVtFieldAreaKind::Floor, MyCoord(), MyCoord());
}

VtFieldDepthChecker::eLayerKind VtObjectChar::GetRoomLayerKind() {
    // The stair test comes first, so a tile that is both stair and wall counts as a stair.
    // StepOnStair stays null if no stair was found, and the search then runs again at the next
    // call.
    if (HasAny(CurrentTileStatus, eVtTileStatus::Stair)) {
        if (!StepOnStair) StepOntoStair();
        return LastLayerKind = eLayerKind::NoSettingChar;
    }
    // A wall tile keeps the previous kind, and also the registration with a stair, because
    // LeaveStair isn't reached.
    if (HasAny(CurrentTileStatus, VtFieldTileInfo::checkAreaWall)) return LastLayerKind;
    LeaveStair();
    const eStatus status = CurrentStatus();
    const VtFieldActionCtrl* seat = OwnerHandler ? OwnerHandler->DoAttachTargetCtrl() : nullptr;
    // A character on a seat counts as being on the floor only if the seat is on a carpet. Other
    // seats lead to NoSettingChar.
    const bool isOnFloor = status == eStatus::Stand || status == eStatus::Move || status == eStatus::FarmingAction ||
                           (seat && seat->IsOnCarpet());
    return LastLayerKind = isOnFloor ? eLayerKind::Furniture_Floor : eLayerKind::NoSettingChar;
}

void VtObjectChar::StepOntoStair() {
    if (!MyTileMgr()) return;
    for (const Ref<VtFieldArea>& area : MyTileMgr()->FieldAreas()) {
        if (!area || area->Info.AreaKind != eVtFieldAreaKind::Stair || !area->Info.CheckInExpandEdge(MyCoord()))
            continue;
        // An area of kind Stair may have no VtFieldStair above it. The loop then goes on to the
        // next area that contains the tile.
        StepOnStair = area->GetAbove<VtFieldStair>();
        if (StepOnStair) return StepOnStair->RegisterObjectChar(*this);
    }
}

void VtObjectChar::LeaveStair() {
    // Clears the field before it calls the stair, so repeated calls do nothing. That lets
    // GetRoomLayerKind, OnDespawned and OnDestroyed all call it without a check.
    if (const Ref<VtFieldStair> stair = std::exchange(StepOnStair, nullptr)) stair->UnRegisterObjectChar(*this);
}

bool VtObjectChar::RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) {
    // Char_Kind starts as Player, so this also applies to a character on which InitObject hasn't
    // run yet.
    if (Char_Kind == eVtCharKind::Player && !OnClickPlayer) return false;
    return VtFieldDepthTrigger::RayCast(kind, ray, hit);
}

bool VtObjectChar::OnReleaseObject(bool isCancel) {
    // A cancelled touch is still reported as handled, but calls neither callback.
    if (isCancel) return true;
    const Callback<> onClickPlayer = OnClickPlayer;  // OnClickNPC may despawn the character
    OnClickNPC();
    onClickPlayer();
    return true;
}
