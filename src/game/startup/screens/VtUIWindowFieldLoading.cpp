#include "game/startup/screens/VtUIWindowFieldLoading.h"

#include "engine/asset/References.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/farm/CDParkingObject.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDUser.h"
#include "game/social/CDFriendHome.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtUtilPicture.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowFieldLoading, VtUIWindowLoading, FIELD(fromFieldGroupType), FIELD(toFieldGroupType),
         FIELD(loadingGroup), FIELD(depthTriggerTargetRect), FIELD(loadingAnimationDepthTrigger),
         FIELD(myCharObjectHandler), FIELD(friendCharObjectHandler), FIELD(carObjectHandler), FIELD(loadingAnimation),
         FIELD(carObjectAnimation), FIELD(isFlipCarObject), FIELD(fadeOutDuration), FIELD(fadeInDuration),
         FIELD(focusZoomFactor))

VtUIWindowFieldLoading::VtUIWindowFieldLoading()
    : fromFieldGroupType(Ref_FieldGroup::Max),
      toFieldGroupType(Ref_FieldGroup::Max),
      loadingAnimation(Ref_AnimationLists::Max),
      carObjectAnimation(Ref_AnimationLists::Max) {}

// ---- The window

void VtUIWindowFieldLoading::OnAwakeUI() {
    VtUIWindowLoading::OnAwakeUI();
    if (!depthTriggerTargetRect) return;
    for (const Ref<AnimatedFigure>& figure : loadingAnimationDepthTrigger)
        if (figure) figure->FitTo(*depthTriggerTargetRect);
}

void VtUIWindowFieldLoading::InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) {
    m_loadingSceneType = SceneType;
    m_loadingType = loadingType;
    if (IsDefineFieldGroupTypeProcess(false)) return;
    SetActiveLoadingObjects(true);
    VtUIWindowLoading::InitByLoadingScene(SceneType, loadingType);
}

void VtUIWindowFieldLoading::OnShowAfter() {
    if (IsDefineFieldGroupTypeProcess(false)) return SetActiveLoadingObjects(false);
    SetActiveLoadingObjects(true);
    VtUIWindowLoading::OnShowAfter();
}

Routine VtUIWindowFieldLoading::OnAfterLoadingBeforeHide() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) co_return;
    co_await common->_FadeOut(fadeOutDuration, {0, 0, 0, 1});
    VtUtil::SetActive(loadingGroup.Get(), false);
    co_await common->_FadeIn(fadeInDuration);
    if (CameraCtrl::instance && VtObjectHandler::UniqueRoomCharHandler)
        CameraCtrl::instance->FocusTarget(VtObjectHandler::UniqueRoomCharHandler->GetNode(), focusZoomFactor);
}

void VtUIWindowFieldLoading::OnHideAfter() {
    VtUIWindowLoading::OnHideAfter();
    CDLoading::Get()->SetVisitFieldGroups(Ref_FieldGroup::Max, Ref_FieldGroup::Max);
    RestoreMinLoadingSeconds();
    for (const Ref<ObjectDisplay>& display : {friendCharObjectHandler, myCharObjectHandler, carObjectHandler})
        if (display) display->DespawnObject();
}

void VtUIWindowFieldLoading::OnDestroyUI() {
    VtUIWindowLoading::OnDestroyUI();
    RestoreMinLoadingSeconds();
}

// ---- The trip

bool VtUIWindowFieldLoading::IsDefineFieldGroupTypeProcess(bool isCheckOnly) {
    using enum Ref_FieldGroup;
    const bool isTrip = (fromFieldGroupType == Home && toFieldGroupType == Villa) ||
                        (fromFieldGroupType == Villa && toFieldGroupType == Home);
    if (isTrip && !isCheckOnly) SettingLoadingVillaAnimation();
    return isTrip;
}

void VtUIWindowFieldLoading::SetActiveLoadingObjects(bool useBaseLoading) {
    VtUtil::SetActive(ImageLoader.Get(), useBaseLoading);
    for (const Ref<AnimatedFigure>& figure : loadingAnimationDepthTrigger)
        VtUtil::SetActive(dynamic_cast<Component*>(figure.Get()), !useBaseLoading);
    for (const Ref<ObjectDisplay>& display : {myCharObjectHandler, friendCharObjectHandler, carObjectHandler})
        VtUtil::SetActive(display.Get(), !useBaseLoading);
}

// The loading lasts as long as the trip. Until the window is there, it may be as short as it likes.
void VtUIWindowFieldLoading::SettingLoadingVillaAnimation() {
    if (!GetNode().IsActiveInScene()) return SetMinLoadingSeconds(0);
    SetActiveLoadingObjects(false);
    if (!loadingAnimationDepthTrigger.empty()) {
        const VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        float longest = common ? common->LoadingMinSeconds : 0;
        for (const Ref<AnimatedFigure>& figure : loadingAnimationDepthTrigger)
            if (figure) longest = std::max(longest, figure->GetDuration(loadingAnimation));
        SetMinLoadingSeconds(longest + std::max(0.0f, fadeOutDuration));
    }
    if (!IsLoadingImageRoutine()) Play(_PlayTrip());
}

// Changes it for this window alone: other loadings last as long as ever.
void VtUIWindowFieldLoading::SetMinLoadingSeconds(float seconds) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) return;
    if (!_prevMinLoadingSec) _prevMinLoadingSec = common->LoadingMinSeconds;
    common->LoadingMinSeconds = seconds;
}

void VtUIWindowFieldLoading::RestoreMinLoadingSeconds() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::IsInstancing() ? VtUIGlobalCommon::Get() : nullptr;
    if (common && _prevMinLoadingSec) common->LoadingMinSeconds = *_prevMinLoadingSec;
    _prevMinLoadingSec.reset();
}

Routine VtUIWindowFieldLoading::_PlayTrip() {
    VtUtil::SetActive(loadingGroup.Get(), true);
    if (!carObjectHandler) co_return;
    for (const Ref<AnimatedFigure>& figure : loadingAnimationDepthTrigger)
        if (figure) figure->SetAniState(loadingAnimation, true);

    std::vector<Ref<ObjectDisplay>> riders;
    if (myCharObjectHandler) {
        const CDUser* me = CDUser::Mine();
        SettingCharacterObject(me ? me->Char.get() : nullptr, myCharObjectHandler.Get());
        riders.push_back(myCharObjectHandler);
    }
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    const CDFriendHome* visited = isVisit ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    if (visited && friendCharObjectHandler) {
        SettingCharacterObject(visited->Char.get(), friendCharObjectHandler.Get());
        riders.push_back(friendCharObjectHandler);
    }
    SettingCarObject();
    co_await EndOfFrame();
    std::vector<FieldSeat*> seats = carObjectHandler ? carObjectHandler->GetSeats() : std::vector<FieldSeat*>();
    std::erase_if(seats, [](const FieldSeat* seat) { return !seat->IsUsable(); });
    AttachCharacterToFieldActionCtrl(seats, riders);
}

void VtUIWindowFieldLoading::SettingCharacterObject(const CDChar* character, ObjectDisplay* objectHandler) {
    if (!character || !objectHandler) return;
    PersonLook look;
    for (size_t type = 0; type < look.parts.size(); ++type)
        look.parts[type] = character->GetCharPartID(Type_CharPartType(type));
    for (const auto& [slot, item] : character->EquipItems()) look.wornItems.push_back(item->Item_ID);
    objectHandler->InitCustomObject(look);
}

void VtUIWindowFieldLoading::SettingCarObject() {
    const CDFieldObject* car = CDParkingObject::Get()->m_parkingObjectContext.get();
    if (!car || !carObjectHandler) return;
    carObjectHandler->SpawnFieldObjectInUI(car->Item_ID());
    if (!carObjectHandler->HasFieldObject()) return;
    const std::vector<FieldSeat*> seats = carObjectHandler->GetSeats();
    for (FieldSeat* seat : seats) seat->SetEnabled(true);
    for (const Ref<ObjectDisplay>& rider : {myCharObjectHandler, friendCharObjectHandler}) {
        if (!rider) continue;
        if (seats.empty()) rider->DespawnObject();
        rider->GetNode().SetLocalScale(carObjectHandler->GetObjectScale());
    }
    carObjectHandler->SetFlip(isFlipCarObject);
    if (const UIRect* frame = carObjectHandler->Get<UIRect>()) carObjectHandler->FitTo(*frame);
    if (carObjectAnimation != Ref_AnimationLists::Max) carObjectHandler->SetAniState(carObjectAnimation, true);
}

void VtUIWindowFieldLoading::AttachCharacterToFieldActionCtrl(const std::vector<FieldSeat*>& fieldActionCtrls,
                                                              const std::vector<Ref<ObjectDisplay>>& riders) {
    for (size_t i = 0; i < std::min(fieldActionCtrls.size(), riders.size()); ++i) {
        if (!riders[i]) continue;
        FieldSeat& seat = *fieldActionCtrls[i];
        seat.SetEnabled(true);
        // Nobody is seen sitting down.
        const std::string usual = seat.animStateName;
        if (usual == "sitchairstart01") seat.animStateName = "sitchairstand01";
        seat.DoAttachAction(*riders[i]);
        seat.animStateName = usual;
    }
}
