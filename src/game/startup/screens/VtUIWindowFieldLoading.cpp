/*
 * Plays a car trip instead of the usual loading picture when the field groups are Home and Villa,
 * in either direction; any other pair goes to the base window. InitByLoadingScene and OnShowAfter
 * both make that choice, and the trip starts once the window is active. The trip spawns the
 * avatars and the parked car, waits for the end of the frame and then seats the riders. It also
 * raises the minimum loading time that all loading windows share, so hiding or destroying the
 * window must put the old value back.
 */
#include "game/startup/screens/VtUIWindowFieldLoading.h"

#include "core/text/VtEnum.h"
#include "engine/asset/References.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "ui/common/VtUIGlobalCommon.h"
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

void VtUIWindowFieldLoading::OnAwakeUI() {
    VtUIWindowLoading::OnAwakeUI();
    // Without a target rectangle the figures stay where the layout put them.
    if (!depthTriggerTargetRect) return;
    for (const Ref<VtFieldDepthTrigger>& figure : loadingAnimationDepthTrigger)
        if (figure) figure->SetTransformByWidgetRect(eWidgetRectKind::Small, *depthTriggerTargetRect, true);
}

void VtUIWindowFieldLoading::InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) {
    // Stored here because the base method, which is given the same values, is not called for a
    // trip.
    m_loadingSceneType = SceneType;
    m_loadingType = loadingType;
    // Passing false does more than ask: if this is a trip, it is also set up.
    if (IsDefineFieldGroupTypeProcess(false)) return;
    SetActiveLoadingObjects(true);
    VtUIWindowLoading::InitByLoadingScene(SceneType, loadingType);
}

void VtUIWindowFieldLoading::OnShowAfter() {
    // Asked again because the window may have been inactive during InitByLoadingScene. In that
    // case only the minimum time was set, and the trip starts here.
    if (IsDefineFieldGroupTypeProcess(false)) return SetActiveLoadingObjects(false);
    SetActiveLoadingObjects(true);
    VtUIWindowLoading::OnShowAfter();
}

Routine VtUIWindowFieldLoading::OnAfterLoadingBeforeHide() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) co_return;
    // The trip is hidden while the screen is black, so the player does not see it vanish.
    // _PlayTrip switches the group on again for the next trip.
    co_await common->_FadeOut(fadeOutDuration, {0, 0, 0, 1});
    VtUtil::SetActive(loadingGroup.Get(), false);
    co_await common->_FadeIn(fadeInDuration);
    if (CameraCtrl::instance && VtObjectHandler::UniqueRoomCharHandler)
        CameraCtrl::instance->FocusTarget(VtObjectHandler::UniqueRoomCharHandler->GetNode(), focusZoomFactor);
}

void VtUIWindowFieldLoading::OnHideAfter() {
    VtUIWindowLoading::OnHideAfter();
    // Max stands for no field group here, as in the constructor, and matches neither direction of
    // the trip.
    CDLoading::Get()->SetVisitFieldGroups(Ref_FieldGroup::Max, Ref_FieldGroup::Max);
    RestoreMinLoadingSeconds();
    for (const Ref<VtObjectHandler>& display : {friendCharObjectHandler, myCharObjectHandler, carObjectHandler})
        if (display) display->DespawnObject(false);
}

void VtUIWindowFieldLoading::OnDestroyUI() {
    VtUIWindowLoading::OnDestroyUI();
    // Covers a window that is destroyed without being hidden. After OnHideAfter this changes
    // nothing, because the saved value is already gone.
    RestoreMinLoadingSeconds();
}

// Returns whether this is a trip, and starts it too unless isCheckOnly is set. Home to Villa and
// Villa to Home count. Home to Home does not, nor does a pair that still holds Max.
bool VtUIWindowFieldLoading::IsDefineFieldGroupTypeProcess(bool isCheckOnly) {
    using enum Ref_FieldGroup;
    const bool isTrip = (fromFieldGroupType == Home && toFieldGroupType == Villa) ||
                        (fromFieldGroupType == Villa && toFieldGroupType == Home);
    if (isTrip && !isCheckOnly) SettingLoadingVillaAnimation();
    return isTrip;
}

// The picture and the trip exclude each other: one flag shows the first and hides the figures and
// displays, or the reverse.
void VtUIWindowFieldLoading::SetActiveLoadingObjects(bool useBaseLoading) {
    VtUtil::SetActive(ImageLoader.Get(), useBaseLoading);
    for (const Ref<VtFieldDepthTrigger>& figure : loadingAnimationDepthTrigger)
        VtUtil::SetActive(figure.Get(), !useBaseLoading);
    for (const Ref<VtObjectHandler>& display : {myCharObjectHandler, friendCharObjectHandler, carObjectHandler})
        VtUtil::SetActive(display.Get(), !useBaseLoading);
}

// Shows the trip by car, and makes the loading last at least as long as the trip. While the window is hidden, the
// loading has no minimum time.
void VtUIWindowFieldLoading::SettingLoadingVillaAnimation() {
    if (!GetNode().IsActiveInScene()) return SetMinLoadingSeconds(0);
    SetActiveLoadingObjects(false);
    if (loadingAnimationDepthTrigger.empty()) {
        RestoreMinLoadingSeconds();
    } else {
        const VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        float longest = common ? common->LoadingMinSeconds : 0;
        for (const Ref<VtFieldDepthTrigger>& figure : loadingAnimationDepthTrigger)
            if (const VtSkelAnimControl* control = figure ? figure->SkelAnimControl() : nullptr)
                longest = std::max(longest, control->GetDuration(VtEnum::Ref_AnimationLists_GetName(loadingAnimation)));
        // Takes the longest animation or the current minimum, whichever is larger, and adds the
        // fade. With a minimum of 2 seconds, figures of 3 and 5 seconds and a fade of 0.5, the
        // loading lasts at least 5.5 seconds. A negative fade counts as 0.
        SetMinLoadingSeconds(longest + std::max(0.0f, fadeOutDuration));
    }
    // InitByLoadingScene and OnShowAfter can both get here for one loading, so the check keeps the
    // trip from being started twice.
    if (!IsLoadingImageRoutine()) Play(_PlayTrip());
}

// Changes the minimum loading time of all loading windows. RestoreMinLoadingSeconds undoes the change.
void VtUIWindowFieldLoading::SetMinLoadingSeconds(float seconds) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) return;
    // Only the first call saves the value. If the minimum goes from 2 to 0 while hidden and then
    // to 5.5, restoring still gives 2.
    if (!_prevMinLoadingSec) _prevMinLoadingSec = common->LoadingMinSeconds;
    common->LoadingMinSeconds = seconds;
}

void VtUIWindowFieldLoading::RestoreMinLoadingSeconds() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::IsInstancing() ? VtUIGlobalCommon::Get() : nullptr;
    if (common && _prevMinLoadingSec) common->LoadingMinSeconds = *_prevMinLoadingSec;
    // Emptied in any case, so that the next change saves the minimum of that time.
    _prevMinLoadingSec.reset();
}

// The order matters: the avatars and the car must be spawned before the riders can be attached to
// its seats.
Routine VtUIWindowFieldLoading::_PlayTrip() {
    VtUtil::SetActive(loadingGroup.Get(), true);
    if (!carObjectHandler) co_return;
    for (const Ref<VtFieldDepthTrigger>& figure : loadingAnimationDepthTrigger)
        if (VtSkelAnimControl* control = figure ? figure->SkelAnimControl() : nullptr)
            control->SetAniState(loadingAnimation, ePlayType::AutoSetting, true, true);

    std::vector<Ref<VtObjectHandler>> riders;
    if (myCharObjectHandler) {
        const CDUser* me = CDUser::Mine();
        SettingCharacterObject(me ? me->Char : nullptr, myCharObjectHandler.Get());
        // The player comes first in the list and so gets the first seat.
        riders.push_back(myCharObjectHandler);
    }
    // The friend rides along only if the current field is a friend's home and that friend's data
    // is there.
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    const CDFriendHome* visited = isVisit ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    if (visited && friendCharObjectHandler) {
        SettingCharacterObject(visited->Char, friendCharObjectHandler.Get());
        riders.push_back(friendCharObjectHandler);
    }
    SettingCarObject();
    co_await EndOfFrame();
    // Checked after the wait, since there may be no parked car or it may not have spawned.
    if (carObjectHandler && carObjectHandler->mFieldObject)
        AttachCharacterToFieldActionCtrl(carObjectHandler->mFieldObject->GetUsableActionCtrls(), riders);
}

void VtUIWindowFieldLoading::SettingCharacterObject(std::shared_ptr<const ICharLook> charLook,
                                                    VtObjectHandler* objectHandler) {
    if (charLook && objectHandler) objectHandler->InitCustomObject(std::move(charLook));
}

void VtUIWindowFieldLoading::SettingCarObject() {
    const CDFieldObject* parked = CDParkingObject::Get()->ParkingObjectContext.get();
    // With no parked object no car is spawned, and the avatars are left as they are.
    if (!parked || !carObjectHandler) return;
    carObjectHandler->SpawnFieldObjectInUI(parked->Item_ID());
    VtFieldObject* car = carObjectHandler->mFieldObject.Get();
    if (!car) return;
    std::vector<VtFieldActionCtrl*> seats;
    for (VtFieldActionCtrl* spot : car->ActionCtrls()) {
        // Leaves only the spots enabled to which a character can be attached. The other kinds are
        // switched off for this car.
        spot->SetEnabled(spot->ActionType == VtFieldActionCtrl::eActionType::TargetToAttach);
        if (spot->IsEnabled()) seats.push_back(spot);
    }
    for (const Ref<VtObjectHandler>& rider : {myCharObjectHandler, friendCharObjectHandler}) {
        if (!rider) continue;
        // A car without such a spot drives without visible riders.
        if (seats.empty()) rider->DespawnObject(false);
        // Gives the riders the scale of the car, so that their sizes match.
        rider->GetNode().SetLocalScale(car->GetNode().GetLocalScale());
    }
    car->SetIsFlip(isFlipCarObject);
    carObjectHandler->UpdateTransformByWidgetRect();
    if (VtSkelAnimControl* control = car->SkelAnimControl())
        control->SetAniState(carObjectAnimation, ePlayType::AutoSetting, true, true);
}

void VtUIWindowFieldLoading::AttachCharacterToFieldActionCtrl(const std::vector<VtFieldActionCtrl*>& fieldActionCtrls,
                                                              const std::vector<Ref<VtObjectHandler>>& riders) {
    // Pairs riders and seats by position until the shorter list ends: with two riders and one
    // seat, the second rider is not attached.
    for (size_t i = 0; i < std::min(fieldActionCtrls.size(), riders.size()); ++i) {
        if (!riders[i]) continue;
        VtFieldActionCtrl& seat = *fieldActionCtrls[i];
        seat.SetEnabled(true);
        // Skips the animation of sitting down.
        const std::string usual = seat.animStateName;
        if (usual == "sitchairstart01") seat.animStateName = "sitchairstand01";
        seat.DoAttachAction(*riders[i], ePlayType::AutoSetting);
        // The changed name applies to this one call. The seat gets its own name back for later
        // uses.
        seat.animStateName = usual;
    }
}
