/*
 * Keeps an object's animation, strolls and balloon in step with the crop that it carries.
 * OnFarmStatusChanged receives a new status, picks the animation, shows or hides a gathering spot,
 * and then announces a ripe crop. Strolling has two levels: IsWanderingMode says whether the
 * animal should stroll, and UpdateWandering makes WanderInfo follow it unless ObjectManager has
 * locked wandering. LastPlacementAnimState remembers the object's last requested state, so that
 * the first growing status doesn't cut off the start animation. The functions at the end decide
 * whether a potion suits a crop.
 */
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/farm/lists/VtUIWindowAmpouleBottomList.h"
#include "game/farm/VtRequestFarm.h"
#include "game/farm/VtUIWindowFarmingProgress.h"
#include "game/farm/VtUIWindowMenuGatherTool.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/window/VtUIMode.h"

namespace {

using State = eVtPlacementAnimState;
using Status = CDFarm::eStatus;
using FarmingKind = CDFieldObject::eFarmingKind;
// Marks a gathering spot that must get a new tile before it is shown. UpdateCollectFarmVisible
// sets the mark while the field is being edited, and clears it once a tile is found.
constexpr auto NEEDS_TILE = CDFieldObject::eStatus::CollectFarm_Need_PosSetting;

bool IsRipe(const CDFarm* farm) { return farm && farm->CurrentStatus() == Status::Complete; }

void AddRipeBalloon(VtUIPanelFieldBalloon& balloons, VtPlacementObject& object) {
    balloons.AddFarmingBalloon(object, true);
    VtFieldDepthChecker::SettingBalloonDepth("AddRipeBalloon");
}

}  // namespace

void VtPlacementObject::SetAniState(const std::string& aniStateName, ePlayType playType, bool force) {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetAniState(aniStateName, playType, true, force);
}

void VtPlacementObject::SetAniState(Ref_AnimationLists aniState, ePlayType playType, bool force) {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetAniState(aniState, playType, true, force);
}

void VtPlacementObject::SetAniState(eVtPlacementAnimState state, bool force, ePlayType playType) {
    // Relies on the order of the enum: a state placed between these two is played by the player's
    // character. Such states return before LastPlacementAnimState is written, so that field holds
    // only states of the object itself.
    if (state >= State::Char_Farming_Start && state <= State::Char_Eat_Food) return PlayCharacterState(state);
    // Stored even if there is no skeleton, because SetAniStateByFarmingStatus compares this value.
    LastPlacementAnimState = state;
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control) return;
    SetAniState(AnimInfo ? AnimInfo->GetAniName(state) : "", playType, force);
    if (!AnimInfo || (state != State::UI_Inventory && state != State::UI_Shop)) return;
    const bool loops = state == State::UI_Shop ? AnimInfo->UI_ShopIsLoop : AnimInfo->UI_InventoryIsLoop;
    control->SetLoop(loops);
    // An animation that doesn't loop is paused as soon as it is set, so the window shows a still
    // pose.
    control->SetPause(!loops);
}

void VtPlacementObject::PlayCharacterState(eVtPlacementAnimState state) {
    VtObjectHandler* player = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (!player) return;
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    // In a friend's home, the friend's character is passed along with the player's. Elsewhere this
    // is null.
    VtObjectHandler* mirror = isVisit ? VtObjectHandler::UniqueRoomFriendHandler.Get() : nullptr;
    if (!AnimInfo) return void(player->FarmingAction(*this, "stand01", false, glm::vec3(0), true, {}, mirror));

    const VtPlacementAnimInfo& names = *AnimInfo;
    const auto work = [&](bool force, const std::string& skin) {
        player->FarmingAction(*this, names.GetAniName(state), true, CharPosition(), force, skin, mirror);
    };
    if (state == State::Char_Farming_Start)
        work(names.Char_Farming_Start_ForceAni, names.Char_Farming_Start_AttachedSkin);
    else if (state == State::Char_Farming_Select)
        work(names.Char_Farming_Select_ForceAni, names.Char_Farming_Select_AttachedSkin);
    else if (state == State::Char_Farming_Complete)
        work(names.Char_Farming_Complete_ForceAni, names.Char_Farming_Complete_AttachedSkin);
    else
        player->FoodAction(*this, names.Char_EatFood, names.Char_EatFood_ForceAni, names.Char_EatFood_AttachedSkin,
                           mirror);

    // If the player's character has moved out of the view in a friend's home, the view follows.
    CameraCtrl* camera = isVisit ? CameraCtrl::instance.Get() : nullptr;
    if (camera && !camera->IsContainCameraBound(player->GetNode().GetPosition()))
        camera->MoveTweenToTarget(GetNode(), 0.4f);
}

float VtPlacementObject::GetAniDuration(eVtPlacementAnimState state) {
    const VtSkelAnimControl* control = SkelAnimControl();
    // Returns 0 without a skeleton or AnimInfo, so a caller that waits for the animation doesn't
    // wait at all.
    return control && AnimInfo ? control->GetDuration(AnimInfo->GetAniName(state)) : 0;
}

void VtPlacementObject::SetAniStateByFarmingStatus(CDFarm::eStatus farmStatus, bool isSelect, bool isWalk, bool force,
                                                   bool reset) {
    // The skeleton is reset before the new state is set, so that the reset can't undo it.
    if (VtSkelAnimControl* control = reset ? SkelAnimControl() : nullptr) control->ResetSkeleton();
    if (isWalk) return SetAniState(State::Produce_Walk, false);
    const auto grow = [&](State normal, State selected) {
        StopWandering();  // a walking animal would glide on during the new animation
        SetAniState(isSelect ? selected : normal, force);
        // A selected animal isn't sent off here. PlaySelectAnimations starts its stroll itself.
        if (!isSelect) StartWandering(false);
    };
    switch (farmStatus) {
        case Status::Ready:
            return SetAniState(isSelect ? State::Produce_Select_Ready : State::Produce_Normal_Ready, force);
        case Status::StartByClient:
            return SetAniState(State::Produce_Start, force);
        case Status::Produce1:
            // If the start animation is playing, the growing animation follows by itself. Otherwise, play the growing
            // animation now.
            if (isSelect || reset || LastPlacementAnimState != State::Produce_Start)
                return grow(State::Produce_Normal_Doing1, State::Produce_Select_Doing1);
            // Nothing is played here, but the state is recorded. After StartByClient, the first
            // Produce1 ends here, and a second one finds Produce_Normal_Doing1 and plays the
            // growing animation.
            LastPlacementAnimState = State::Produce_Normal_Doing1;
            return;
        case Status::Produce2:
            return grow(State::Produce_Normal_Doing2, State::Produce_Select_Doing2);
        case Status::Complete:
            // Comes before the new state because stopping a stroll sets the standing animation,
            // which would otherwise replace it.
            StopWandering();
            return SetAniState(isSelect ? State::Produce_Select_Complete : State::Produce_Normal_Complete, force);
        // Any other status keeps the current animation.
        default:
            return;
    }
}

void VtPlacementObject::OnFarmStatusChanged(CDFarm::eStatus prevStatus, CDFarm::eStatus currentStatus) {
    // The shared pointer keeps the farm alive while the functions below use it by reference.
    const std::shared_ptr<CDFarm> farm = contextData ? contextData->CurrentFarm() : nullptr;
    if (!farm) return;
    SetAniStateByFarmingStatus(currentStatus, false, false, false, false);
    // Show the gathering spot before OnFarmRipened is called, because a hidden spot gets no balloon above it.
    if (contextData && contextData->FarmingKind() == FarmingKind::CollectFarming) UpdateCollectFarmVisible(*farm);
    // The animation and the visibility are refreshed even if the status is the same. The windows
    // and balloons below react only to a real change, so a repeated Complete adds no second
    // balloon.
    if (currentStatus == prevStatus) return;
    // An object whose CurrentLockZoneID is 1 or more isn't announced. UpdateByFarmingInfo makes
    // the same test.
    if (currentStatus == Status::Complete && CurrentLockZoneID < 1)
        OnFarmRipened(*farm);
    else if (currentStatus == Status::HarvestByClientStart && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->CloseFarmingBalloon(*this);
}

void VtPlacementObject::OnFarmRipened(const CDFarm& farm) {
    VtUIWindowFarmingProgress* progress = VtUIMode::WindowFarmingProgress().IfShown();
    // The progress window may belong to another object, and then it stays open.
    if (progress && progress->IsMyOwnerObject(*this)) progress->CloseFarmInfo();
    if (auto* potions = VtUIMode::WindowAmpouleBottomList().IfShown()) potions->OnFarmRipened();
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    // The windows above are updated first, so they follow the crop even when there is no balloon
    // panel.
    if (!balloons) return;
    if (farm.AmpouleItem_ID() > 0) balloons->RemoveAmpouleBalloon(*this);
    AddRipeBalloon(*balloons, *this);
}

void VtPlacementObject::UpdateCollectFarmVisible(const CDFarm& farm) {
    // The spot stays visible in HarvestByClientStart, so it doesn't vanish as soon as its harvest
    // begins.
    const bool visible = IsRipe(&farm) || farm.CurrentStatus() == Status::HarvestByClientStart;
    // Ends here if nothing changes, so a spot that is already visible isn't moved to a new tile.
    if (visible == IsSpriteActive()) return;
    if (!visible) return SetSpriteActive(false);
    // The spot stays hidden during editing. The mark makes a later call look for a new tile
    // instead of using the old one.
    if (ObjectManager::IsEditing()) return contextData->SetStatus(NEEDS_TILE, true);
    if (!contextData->HasStatus(NEEDS_TILE)) return SetSpriteActive(true);

    const Row<DBC_FarmData> crop = farm.FarmData();
    // Without a free tile the spot stays hidden and keeps its mark, so the next call tries again.
    if (!crop || !TakeNewGatherTile(crop->GatherFarmType)) return;
    contextData->SetStatus(NEEDS_TILE, false);
    SetSpriteActive(true);
    SetContextData(contextData);
    // Takes the new place from the record. The depth is set after this because it has to suit the
    // new place.
    LoadData();
    SettingDepth(Field, "UpdateCollectFarmVisible");
}

void VtPlacementObject::UpdateByFarmingInfo() {
    if (!contextData || contextData->FarmingKind() != FarmingKind::CollectFarming) return;
    SetSpriteActive(IsRipe(CurrentFarm()));
    // The test for an existing balloon allows repeated calls without adding a second one.
    if (IsSpriteActive() && CurrentLockZoneID < 1 && !IsHaveBalloon() && VtUIPanelFieldBalloon::instance)
        AddRipeBalloon(*VtUIPanelFieldBalloon::instance, *this);
}

void VtPlacementObject::ShowFarmingInfo() {
    VtUIWindowAmpouleBottomList* potions = VtUIMode::WindowAmpouleBottomList();
    if (potions && potions->ShowAmpouleSelect(*this)) return;
    if (VtUIWindowFarmingProgress* progress = VtUIMode::WindowFarmingProgress()) progress->ShowFarmInfo(*this);
}

Routine VtPlacementObject::ShowFarmingInfo(float delay) {
    const Ref<VtPlacementObject> self = this;
    if (VtUIMode::Current() == eVtUIMode::Farming) VtUIMode::End(eVtUIMode::Farming, VtUIMode::useWindowTask);
    co_await Seconds(delay);
    // The object may have gone or lost its crop during the delay, so `self` is tested before any
    // member is used.
    if (!self || !CurrentFarm()) co_return;
    ShowFarmingInfo();
    PlaySelectAnimations();
}

void VtPlacementObject::PlaySelectAnimations() {
    const CDFarm* farm = CurrentFarm();
    if (!farm) return;
    // A selected animal stops, and soon strolls on.
    StopWandering();
    // Comes before the selection animation, which is forced below and so replaces whatever the
    // start of the stroll has set.
    StartWandering(false);
    const bool isYoung = farm->CurrentStatus() == Status::Produce1;
    SetAniState(isYoung ? State::Produce_Select_Doing1 : State::Produce_Select_Doing2, true);
    SetAniState(State::Char_Farming_Select, false);
}

void VtPlacementObject::OnClicked_UIBalloon() {
    // Click has already tested this, but a tap on the balloon itself has not passed through that
    // test.
    if (!IsRipe(CurrentFarm())) return;
    if (VtUIWindowMenuGatherTool* tool = VtUIMode::WindowMenuGatherTool()) tool->ShowFarmGatherTool(*this);
}

void VtPlacementObject::PlayFarmingCompleteIdleAnimation() { PlayFarmingCompleteAnimation(Ref_AnimationLists::idle01); }

void VtPlacementObject::PlayFarmingCompleteAnimation(Ref_AnimationLists ani) {
    if (IsRipe(CurrentFarm())) SetAniState(ani, ePlayType::AutoSetting, true);
}

std::string VtPlacementObject::StandAnimation() const {
    // Without AnimInfo or a crop, the names of the base class apply. OnAniStateChanged compares
    // against the results of this function and WalkAnimation, so they have to match the names that
    // are really played.
    if (const CDFarm* farm = AnimInfo ? CurrentFarm() : nullptr) {
        if (farm->CurrentStatus() == Status::Produce1) return AnimInfo->Produce_Normal_Doing1;
        if (farm->CurrentStatus() == Status::Produce2) return AnimInfo->Produce_Normal_Doing2;
        if (IsRipe(farm)) return AnimInfo->Produce_Normal_Complete;
    }
    return VtFieldObject::StandAnimation();
}

std::string VtPlacementObject::WalkAnimation() const {
    const CDFarm* farm = AnimInfo ? CurrentFarm() : nullptr;
    if (!farm) return VtFieldObject::WalkAnimation();
    return farm->CurrentStatus() == Status::Produce2 ? AnimInfo->Produce_Walk_Doing2 : AnimInfo->Produce_Walk;
}

bool VtPlacementObject::CanWander() const {
    // CurrentFarm is tested first because an unbound object has no farm, and contextData would
    // then be null.
    return WanderInfo && CurrentFarm() && contextData->FarmingKind() == FarmingKind::BaseFarming;
}

void VtPlacementObject::StartWandering(bool isAniStateChanged) {
    // A crop that isn't growing leaves the flag as it was. Only StopWandering clears it.
    if (CanWander() && CurrentFarm()->IsGrowing()) IsWanderingMode = true;
    UpdateWandering(isAniStateChanged);
}

void VtPlacementObject::StopWandering() {
    if (!CanWander()) return;
    IsWanderingMode = false;
    UpdateWandering(false);
}

void VtPlacementObject::UpdateWandering(bool isAniStateChanged) {
    if (!WanderInfo) return;
    // A lock doesn't clear IsWanderingMode. A strolling animal stops when wandering is locked, and
    // the next call after the unlocking sends it off again. Without an ObjectManager, wandering
    // counts as unlocked.
    if (IsWanderingMode && !(ObjectManager::instance && ObjectManager::instance->IsWanderingLocked())) {
        if (!WanderInfo->IsWanderMode()) WanderInfo->StartWandering(true);
        return;
    }
    if (!WanderInfo->IsWanderMode()) return;
    // Tells OnAniStateChanged not to start a new stroll when the animation changes from walking to standing.
    isStoppingWander = true;
    WanderInfo->StopWandering();
    // Skipped if the animation has already changed, as when OnAniStateChanged has led here.
    if (!isAniStateChanged) SetAniState(StandAnimation(), ePlayType::Normal, false);
    // Reset only after the standing animation is set, because setting it can call
    // OnAniStateChanged while the flag is still needed.
    isStoppingWander = false;
}

void VtPlacementObject::OnAniStateChanged(const std::string& prevStateName, const std::string& nextStateName) {
    // Going from walking to standing means that a stroll has ended by itself, so the next one
    // begins.
    if (WanderInfo && !isStoppingWander && prevStateName == WalkAnimation() && nextStateName == StandAnimation())
        StartWandering(true);
}

std::optional<int32_t> VtPlacementObject::GetFarmId() const {
    const Row<DBC_FarmData> crop = CurrentFarm() ? CurrentFarm()->FarmData() : nullptr;
    return crop ? std::optional(crop->FarmId) : std::nullopt;
}

bool VtPlacementObject::IsEqualFarm(const VtPlacementObject* placementObject) const {
    // Two empty optionals compare as equal, so without the middle test two objects without a crop
    // would count as having the same farm.
    return placementObject && GetFarmId() && GetFarmId() == placementObject->GetFarmId();
}

bool VtPlacementObject::IsPossibleUseAmpoule(int32_t ampouleItemId) const {
    // The first test fails for a null farm, so CurrentFarm can be dereferenced after it.
    return IsPossibleUseAmpouleByCDFarm(ampouleItemId, CurrentFarm()) && !CurrentFarm()->IsAmpouleReady &&
           !VtRequest::IsBeingFinished(*this);
}

bool VtPlacementObject::IsPossibleUseAmpouleByCDFarm(int32_t ampouleItemId, const CDFarm* cdFarm) const {
    const Row<DBC_ItemData> item = dbcItemData();
    if (!item || item->ItemType != Ref_ItemType::PLACEITEM || item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return false;
    const Row<DBC_FarmData> crop = cdFarm ? cdFarm->FarmData() : nullptr;
    // A crop takes one potion: once AmpouleItem_ID is set, each further potion is turned down,
    // even if the crop's list contains it.
    return crop && cdFarm->AmpouleItem_ID() == 0 && cdFarm->IsGrowing() &&
           std::ranges::count(crop->AmpouleItemIdArray, ampouleItemId);
}

bool VtPlacementObject::IsPossibleUseAmpouleWithReservedFarm(int32_t ampouleItemId) const {
    const auto takesIt = [&](const auto& farm) { return IsPossibleUseAmpouleByCDFarm(ampouleItemId, farm.get()); };
    // Testing CurrentFarm first also makes sure that contextData is set. Unlike
    // IsPossibleUseAmpoule, this doesn't ask whether a potion is ready or the crop is being
    // finished.
    return CurrentFarm() &&
           (takesIt(contextData->CurrentFarm()) || std::ranges::any_of(contextData->ReservedFarmDataList, takesIt));
}
