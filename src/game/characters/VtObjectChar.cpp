#include "game/characters/VtObjectChar.h"

#include "core/Constants.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/ICharLook.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/render/VtSkelAnimControl.h"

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
    if (IsUseDepthChecker())
        SettingDepth(eSettingDepthOption(DynamicObject | CalculateLayerKind), "VtObjectChar.Enabled");
}

void VtObjectChar::OnSpawned() {
    VtFieldDepthTrigger::OnSpawned();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnSpawned();
}

void VtObjectChar::OnFirstFrame() {
    if (m_AllowStartAniState) PlayStartAniState(true);
}

void VtObjectChar::OnFrame() {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->UpdateEffectTransform();
}

void VtObjectChar::OnDisabled() {
    VtFieldDepthTrigger::OnDisabled();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDisabled();
}

void VtObjectChar::OnDespawned() {
    VtFieldDepthTrigger::OnDespawned();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnDespawned();
    StopAll();
    OwnerHandler = nullptr;
}

void VtObjectChar::OnDestroyed() {
    VtFieldDepthTrigger::OnDestroyed();
    if (VtSkelAnimControl* control = SkelAnimControl()) control->OnOwnerDestroyed();
    OwnerHandler = nullptr;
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

// Effects behind the figure, the figure, and effects in front of it each get an order.
void VtObjectChar::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = depth;
    int32_t back = depth + 1;
    VtFieldDepthTrigger::SetSpriteDepth(sortinglayerName, back);
    SetSkeletonDepth(sortinglayerName, back + 1);
    const int32_t front = back + (SkelFront || SkelBack ? 2 : 1);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpriteDepth(sortinglayerName, back, front);
    MyLastSortingOrder = front + 1;
    depth = MyLastSortingOrder + Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}

void VtObjectChar::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    MyStartSortingOrder = MyLastSortingOrder = depth;
    SetSkeletonDepth(sortinglayerName, depth);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpriteZPos(sortinglayerName, depth, zPos);
}

void VtObjectChar::SetSkeletonDepth(const std::string& sortinglayerName, int32_t depth) {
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
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetTintColor(FieldVisibleColor * InGameVisibleColor);
}

void VtObjectChar::SetFarmingTargetPlacementObject(VtPlacementObject* object) {
    mFarmingTargetPlacementObject = object;
}
