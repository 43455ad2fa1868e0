// Handles the control's life cycle and plays its animation states.
#include "game/field/skeletons/VtSkelAnimControl.h"

#include "core/scene/VtUtilObject.h"
#include "core/text/VtEnum.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_AnimationLists.h"
#include "net/VtNetRandom.h"

namespace {

// An empty name and VtUtil::Max both mean that there is no state.
bool IsState(const std::string& name) { return !name.empty() && name != VtUtil::Max; }

// Gives null for a missing skeleton, one without pose data and an unknown animation alike, so
// callers need just one test.
std::shared_ptr<VtSkel::Animation> FindAnimation(const Ref<SkeletonAnimation>& skeleton, std::string_view name) {
    return skeleton && skeleton->GetSkeleton() ? skeleton->GetSkeleton()->data->FindAnimation(name) : nullptr;
}

std::string GetDefaultNextAnim(const std::string& aniStateName) {
    const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(aniStateName, true);
    return row ? row->DefaultNextAnim : VtUtil::Max;
}

// The animation state of a figure that sits on a seat or lies on a bed. "Max" for any other figure.
std::string GetSeatedAnim(const Component& component) {
    // Each step passes a null on, so a figure without a handler or a seat ends up at Max. The seat
    // names the state of sitting down, and that state's DefaultNextAnim is the one to stay in.
    const auto* figure = dynamic_cast<const VtFieldDepthTrigger*>(&component);
    const VtObjectHandler* handler = figure ? figure->OwnerHandler.Get() : nullptr;
    const VtFieldActionCtrl* seat = handler ? handler->DoAttachTargetCtrl() : nullptr;
    const Row<DBC_AnimationLists> row = seat ? DBC_AnimationLists::GetData(seat->animStateName, false) : nullptr;
    return row ? row->DefaultNextAnim : VtUtil::Max;
}

}  // namespace

// Wakes the routines that wait in _UntilComplete. Nothing else would finish their operation once
// the control is gone.
VtSkelAnimControl::~VtSkelAnimControl() {
    if (nextComplete) nextComplete->Finish();
}

void VtSkelAnimControl::InitAnimControl(ISkelAnimOwner& ownerAnim, Ref<SkeletonAnimation> front,
                                        Ref<SkeletonAnimation> back) {
    SkelAnimOwner = &ownerAnim;
    SkelFront = std::move(front);
    SkelBack = std::move(back);
    // The callbacks must be in place before ResetSkeleton below, because OnResetAfter connects
    // this control to the animation state that the reset hands over. Otherwise, no completion
    // would be noticed and no follow-up would start.
    ForEachSkeleton([&](SkeletonAnimation& skeleton) {
        skeleton.OnResetBefore.AddOnce({this, &VtSkelAnimControl::OnResetBefore});
        skeleton.OnResetAfter.AddOnce({this, &VtSkelAnimControl::OnResetAfter});
        skeleton.OnChangeSkinEffects.AddOnce({this, &VtSkelAnimControl::OnChangeSkinEffects});
    });
    ResetSkeleton();
    SetIsDirFront(true);
}

// Prefers the active skeleton, and the front one if both are active or both inactive. With only
// one skeleton, returns that one whether it is active or not, and null if there is none.
SkeletonAnimation* VtSkelAnimControl::CurrentSkeleton() const {
    if (SkelFront && SkelFront->GetNode().IsActive()) return SkelFront.Get();
    return SkelBack && (SkelBack->GetNode().IsActive() || !SkelFront) ? SkelBack.Get() : SkelFront.Get();
}

bool VtSkelAnimControl::IsOwnerActive() const { return SkelAnimOwner && SkelAnimOwner->MyObject().IsActiveInScene(); }

// The order matters. A waiting state replaces the follow-up that was just restarted. The waiting
// loop setting comes after it, because SetAniState sets the loop from the table, and the pause
// comes last, because it stops the routines that the earlier steps started.
void VtSkelAnimControl::OnOwnerEnabled() {
    SetIsDirFront(m_IsDirFront);  // the direction may have changed while the owner was inactive
    StartFollowUp();
    if (const auto waiting = std::exchange(WaitAniState, {}))
        SetAniState(waiting->aniStateName, waiting->playType, true, waiting->force);
    if (const auto isLoop = std::exchange(WaitSetLoop, {})) SetLoop(*isLoop);
    if (const auto pause = std::exchange(WaitSetPause, {})) SetPause(*pause);
    const auto resume = [](SkeletonAnimation& skeleton, bool isShown) {
        // A skeleton that has just been reset needs neither of the steps below.
        if (skeleton.ResetIfDue()) return;
        skeleton.RegisterSpriteCollection();
        if (isShown) skeleton.ApplySkinEffects();  // OnDespawned removes these effects
    };
    if (SkelFront) resume(*SkelFront, m_IsDirFront);
    if (SkelBack) resume(*SkelBack, !m_IsDirFront);
    ShowAllEffect(true);
}

void VtSkelAnimControl::OnSpawned() { ignoreSound = ignoreEffect = false; }

void VtSkelAnimControl::OnOwnerDisabled() {
    // StopAnimationRoutine also clears followUp, so it is saved here and put back for
    // OnOwnerEnabled to start again.
    const std::optional<FollowUp> interrupted = followUp;
    StopAnimationRoutine();
    followUp = interrupted;
    if (VtKit2dMaterialMgr::IsAllowUnRegister && !IsIgnoreUnregisterMaterialAtDisable) ReleasePages();
    ShowAllEffect(false);
    // Empties the list before despawning, so a callback that changes effectsInWindow can't disturb
    // the loop.
    for (const Ref<VtEffectControl>& effect : std::exchange(effectsInWindow, {}))
        VtEffect::DeSpawnEffectCtrl(effect.Get(), false);
}

void VtSkelAnimControl::OnDespawned() {
    StopAnimationRoutine();
    // End the animation. Otherwise, it would continue when the pool hands out the figure again.
    ForEachSkeleton([](SkeletonAnimation& skeleton) { skeleton.SetAnimationName("", 1); });
    // Otherwise, SetAniState would take a request for the same state as already fulfilled and
    // return early.
    m_CurrentAniStateName = VtUtil::Max;
    ReleasePages();
    ForgetEffectsAndRequests();
}

void VtSkelAnimControl::OnOwnerDestroyed() {
    // From the next line on, IsOwnerActive is false, so later calls of SetAniState no longer play
    // anything.
    OnDespawned();
    SkelAnimOwner = nullptr;
}

void VtSkelAnimControl::ReleasePages() {
    ForEachSkeleton([](SkeletonAnimation& skeleton) {
        skeleton.ClearMaterials();
        skeleton.UnRegisterSpriteCollection();
    });
}

void VtSkelAnimControl::ForgetEffectsAndRequests() {
    DespawnAllEffect(VtSkelEffectInfo::All);
    DespawnAllSound();
    DestroyEffectDatas();
    LastApplySkinEffectsUniqueKeys.clear();
    // A request from before the despawn must not start when the figure is used again.
    WaitAniState.reset();
    IsIgnoreUnregisterMaterialAtDisable = false;
}

void VtSkelAnimControl::SetAniState(Ref_AnimationLists aniState, ePlayType playType, bool initAniRoutine, bool force,
                                    std::optional<Ref_AnimationLists> customPrevAniState, bool allowLateUpdate) {
    // A missing previous state becomes an empty name, which IsState rejects, so the current state
    // is used instead.
    SetAniState(VtEnum::Ref_AnimationLists_GetName(aniState), playType, initAniRoutine, force,
                customPrevAniState ? VtEnum::Ref_AnimationLists_GetName(*customPrevAniState) : "", allowLateUpdate);
}

// Settles the name first, then direction and loop, records the state, poses its first frame and
// finally starts the routine that leads to the next state. The names are taken by value, since
// they may come from m_CurrentAniStateName or followUp, which change on the way.
void VtSkelAnimControl::SetAniState(std::string aniStateName, ePlayType playType, bool initAniRoutine, bool force,
                                    std::string customPrevAniStateName, bool allowLateUpdate) {
    if (aniStateName == "sitchairstart01") NoteTutorialSeat();
    if (aniStateName == VtUtil::Max) return;
    if (!IsOwnerActive()) {
        // Keeps only the latest request. OnOwnerEnabled repeats it with initAniRoutine set, but
        // without the custom previous state.
        if (IsAllowWait()) WaitAniState = {std::move(aniStateName), playType, force};
        return;
    }
    // Skips an animation that plays once and goes straight to its successor. A looping state, or
    // one whose successor has no row in the table, is played as requested.
    if (playType == ePlayType::ImmediateNext) {
        const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(aniStateName, false);
        if (row && !row->AnimLoopType && DBC_AnimationLists::GetData(row->DefaultNextAnim, false))
            aniStateName = row->DefaultNextAnim;
    }
    // Stands before the early return, so it also runs when the state is already playing.
    ApplyAttachedSkin(aniStateName);
    if (aniStateName == m_CurrentAniStateName && !force) return;
    if (HaveAniResult(aniStateName) == eHaveAniResult::None) aniStateName = "stand01";
    const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(aniStateName, true);
    if (!row) return;

    // Turns the figure only if exactly one side has the animation and it is the other side. With a
    // front animation only and the figure facing back, both comparisons are true and it turns to
    // the front. If both sides have it, or neither, the direction stays.
    if (row->ExistFrontAnim != row->ExistBackAnim && row->ExistFrontAnim != m_IsDirFront)
        SetIsDirFront(row->ExistFrontAnim);
    SetLoop(row->AnimLoopType);
    // Must be read before m_CurrentAniStateName is overwritten. _WaitComplete uses it to choose
    // the next state.
    std::string prevAniStateName = IsState(customPrevAniStateName) ? customPrevAniStateName : m_CurrentAniStateName;
    // Passes a copy of the old name, so the callee's argument stays intact even if the member
    // changes during the call.
    if (aniStateName != m_CurrentAniStateName) OnAniStateChanged(std::string(m_CurrentAniStateName), aniStateName);
    m_CurrentAniStateName = aniStateName;
    // IsAniStateComplete takes a state without an entry for complete, so without this line a
    // routine waiting for the state would go on at once.
    AniStateCompleteDic[aniStateName] = false;
    PoseFirstFrame(allowLateUpdate);

    if (playType == ePlayType::AutoSetting)
        playType = row->AnimLoopType ? ePlayType::WithRandom : ePlayType::CompleteNext;
    // Normal with initAniRoutine false leaves a running routine alone. _RandomAnimation depends on
    // this: it plays its variation that way and would otherwise stop itself.
    if (initAniRoutine || playType == ePlayType::CompleteNext || playType == ePlayType::WithRandom)
        StopAnimationRoutine();
    // A looping state without variations needs no routine. It returns on the next line and simply
    // goes on looping.
    const bool isRandom = playType == ePlayType::WithRandom && !row->RndAnimListsArray.empty();
    if (!isRandom && playType != ePlayType::CompleteNext) return;
    // Set before the routine starts and kept while it runs, so that the owner can be disabled and
    // enabled in between.
    followUp = {isRandom, std::move(prevAniStateName), std::move(aniStateName)};
    StartFollowUp();
}

void VtSkelAnimControl::NoteTutorialSeat() {
    VtTutorialManager* tutorial = VtTutorialManager::Running();
    // CharSeat_Complete changes only once, so hasSeat is set just for the first figure that sits
    // down during the tutorial.
    if (tutorial && !std::exchange(tutorial->CharSeat_Complete, true)) hasSeat = true;
}

void VtSkelAnimControl::PoseFirstFrame(bool buildMesh) {
    SetToSetupPose();
    // If DropPose was called in this frame, the old animation is ended first, so the new one has
    // nothing to blend from.
    const bool fadesIn = poseDroppedAt != Clock::FrameNumber();
    ForEachSkeleton([&](SkeletonAnimation& skeleton) {
        if (!fadesIn) skeleton.SetAnimationName("", 1);
        skeleton.SetAnimationName(m_CurrentAniStateName, 1);
    });
    // Posing must not play sounds or effects. The old values are restored instead of false,
    // because a caller may already have set the flags.
    const bool wasIgnoringSound = std::exchange(ignoreSound, true),
               wasIgnoringEffect = std::exchange(ignoreEffect, true);
    ForEachSkeleton([&](SkeletonAnimation& skeleton) {
        // A step of 0 seconds applies the first frame's pose without moving the time on.
        skeleton.UpdateAnimation(0);
        if (buildMesh) skeleton.BuildMesh();
    });
    ignoreSound = wasIgnoringSound;
    ignoreEffect = wasIgnoringEffect;
}

// Expects both handles to be empty, as StopAnimationRoutine leaves them. A handle that runs after
// Start therefore belongs to a newer routine, started from inside this one. routineDepth counts
// this nesting for _UntilComplete. Without an owner nothing starts, but followUp is kept.
void VtSkelAnimControl::StartRoutine(RoutineHandle& handle, Routine routine) {
    if (!SkelAnimOwner) return;
    ++routineDepth;
    const RoutineHandle started = SkelAnimOwner->MyComponent().Start(std::move(routine));
    --routineDepth;
    // The routine has already run up to its first wait. If it has started a new routine on the way, the new one
    // replaces it.
    if (started.IsRunning() && !RandomAnimation_Routine.IsRunning() && !WaitComplete_Routine.IsRunning())
        handle = started;
    else
        RoutineHandle(started).Stop();
}

void VtSkelAnimControl::StartFollowUp() {
    if (!followUp) return;
    const FollowUp next = *followUp;  // a copy, since the routine may replace followUp at once
    if (!next.isRandom)
        StartRoutine(WaitComplete_Routine, _WaitComplete(next.prevAniStateName, next.aniStateName));
    else if (next.aniStateName == m_CurrentAniStateName)
        StartRoutine(RandomAnimation_Routine, _RandomAnimation(next.aniStateName));
    else  // the object was deactivated during a random variation, so go back to the main animation
        SetAniState(next.aniStateName, ePlayType::AutoSetting, true, false);
}

void VtSkelAnimControl::StopAnimationRoutine() {
    followUp.reset();
    // Empties each handle before stopping its routine, so code that runs during the stop no longer
    // sees it as running.
    std::exchange(RandomAnimation_Routine, {}).Stop();
    std::exchange(WaitComplete_Routine, {}).Stop();
}

// Waits until a state has completed, or the control is gone.
Routine VtSkelAnimControl::_UntilComplete(std::string aniStateName) {
    // Without this limit, a cycle of animations with length 0 would never let the frame end.
    constexpr int maxStatesInOneFrame = 8;
    // The routine can outlive the control. A Ref shows this after each wait, while `this` would
    // dangle unnoticed.
    const Ref<VtSkelAnimControl> self = this;
    if (routineDepth >= maxStatesInOneFrame) co_await NextFrame();
    // Checks again after each wake-up, because nextComplete is finished by the completion of
    // whichever animation comes first, not just this one.
    while (self && !IsAniStateComplete(aniStateName)) {
        // The waiting routines share one operation, which the first of them creates.
        if (!nextComplete) nextComplete = std::make_shared<Operation>();
        co_await nextComplete;
    }
}

// The owner hears of the change while the old state is still the current one. completedStateName
// is a copy, because callers pass m_CurrentAniStateName, which the owner may change during the
// event.
void VtSkelAnimControl::GoOnTo(const std::string& nextAniStateName, bool initAniRoutine,
                               std::string completedStateName) {
    if (SkelAnimOwner)
        SkelAnimOwner->OnSkelAnimEvent(eSkelAnimEvent::CompleteNext, completedStateName, nextAniStateName);
    SetAniState(nextAniStateName, ePlayType::AutoSetting, initAniRoutine, false);
}

Routine VtSkelAnimControl::_WaitComplete(std::string prevAniStateName, std::string aniStateName) {
    co_await _UntilComplete(aniStateName);
    // A rule for this pair of states goes before the state's own default. If neither names a
    // successor, the routine ends and no new state is set.
    std::string next = VtNetGameData::Get().GetNextAnimation(prevAniStateName, aniStateName);
    if (!IsState(next)) next = GetDefaultNextAnim(aniStateName);
    // A seated figure stays seated after a gesture, or after bending down to a pet.
    const std::string seated = next == "stand01" && SkelAnimOwner ? GetSeatedAnim(SkelAnimOwner->MyComponent()) : "";
    if (IsState(seated)) next = seated;
    if (IsState(next)) GoOnTo(next, true, aniStateName);
}

// Doesn't touch the stored routines while it waits. If the state has no default successor, nothing
// follows and the figure keeps its state.
Routine VtSkelAnimControl::SetAniStateWaitComplete(std::string aniStateName) {
    const Ref<VtSkelAnimControl> self = this;
    SetAniState(aniStateName, ePlayType::Normal, false, false);
    co_await _UntilComplete(aniStateName);
    const std::string next = GetDefaultNextAnim(aniStateName);
    if (self && next != VtUtil::Max) GoOnTo(next, false, m_CurrentAniStateName);
}

Routine VtSkelAnimControl::SetAniStateWaitComplete(std::string aniStateName, std::string nextAniStateName,
                                                   bool initAniRoutine) {
    const Ref<VtSkelAnimControl> self = this;
    // Must come before SetAniState, which is told not to stop anything. A caller that itself runs
    // in one of the two stored routines has to pass false, or it would stop itself.
    if (initAniRoutine) StopAnimationRoutine();
    SetAniState(aniStateName, ePlayType::Normal, false, false);
    co_await _UntilComplete(aniStateName);
    if (self) GoOnTo(nextAniStateName, false, m_CurrentAniStateName);
}

// From time to time, plays a random variation of the looping animation.
Routine VtSkelAnimControl::_RandomAnimation(std::string aniStateName) {
    const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(aniStateName, true);
    for (;;) {
        // Gives a fraction in steps of 1/10000. With RndMinTime 5 and RndMaxTime 15, a random
        // number of 5000 gives 0.5 and thus a wait of 10 seconds.
        const float part = float(VtNetRandom::CreateRandomNumber(0, 10000)) / 10000;
        const float seconds = std::lerp(float(row->RndMinTime), float(row->RndMaxTime), part);
        if (seconds > 0) co_await Seconds(seconds);
        std::vector<std::string> variations;
        // Keeps the variations that at least one skeleton has. If there are none, the loop just
        // waits for another round.
        for (const Text& name : row->RndAnimListsArray)
            if (HaveAniResult(name) != eHaveAniResult::None) variations.push_back(name);
        if (!variations.empty()) {
            const std::string& name =
                variations[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(variations.size())))];
            // A copy, since playing the variation overwrites m_CurrentAniStateName, and the
            // routine has to return to this state.
            const std::string current = m_CurrentAniStateName;
            SkelAnimOwner->OnSkelAnimEvent(eSkelAnimEvent::WithRandom, current, name);
            // Plays `name` once and then `current` again, which restarts this routine.
            co_await SetAniStateWaitComplete(name, current, false);
        }
        // Makes each round wait at least once. With times of 0 and no playable variation, the loop
        // would otherwise never give control back.
        co_await NextFrame();
    }
}

void VtSkelAnimControl::SetLoop(bool isloop) {
    if (IsOwnerActive())
        ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.loop = isloop; });
    else if (IsAllowWait())
        WaitSetLoop = isloop;
}

// Both pausing and continuing end the follow-up, so the next state has to be requested with
// SetAniState.
void VtSkelAnimControl::SetPause(bool pause) {
    if (!IsOwnerActive()) {
        if (IsAllowWait()) WaitSetPause = pause;
        return;
    }
    StopAnimationRoutine();
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.SetTimeScale(pause ? 0 : 1); });
}

void VtSkelAnimControl::SetSpeed(float speed) {
    // Don't call SetTimeScale here. It would also set the speed of the track, and the two speeds multiply.
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.timeScale = speed; });
}

// Only marks the frame. A state set later in the same frame starts without blending, and from the
// next frame on the mark has no effect.
void VtSkelAnimControl::DropPose() { poseDroppedAt = Clock::FrameNumber(); }

// A state that has never been started counts as complete, so waiting for it ends at once.
bool VtSkelAnimControl::IsAniStateComplete(const std::string& aniStateName) const {
    const auto found = AniStateCompleteDic.find(aniStateName);
    return found == AniStateCompleteDic.end() || found->second;
}

// Also true while one of the state's random variations plays, so the figure still counts as being
// in its main state.
bool VtSkelAnimControl::IsMatchingOrRandomAnimation(const std::string& stateName) const {
    if (stateName == m_CurrentAniStateName) return true;
    const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(stateName, false);
    return row && row->RndAnimListsArray.Contains(m_CurrentAniStateName);
}

bool VtSkelAnimControl::IsMatchingOrRandomAnimation(Ref_AnimationLists state) const {
    return IsMatchingOrRandomAnimation(VtEnum::Ref_AnimationLists_GetName(state));
}

// Adds 1 for the front and 2 for the back, so the values of eHaveAniResult must stay 0 for
// neither, 1 for front, 2 for back and 3 for both.
VtSkelAnimControl::eHaveAniResult VtSkelAnimControl::HaveAniResult(std::string_view aniName) const {
    return eHaveAniResult((FindAnimation(SkelFront, aniName) ? 1 : 0) + (FindAnimation(SkelBack, aniName) ? 2 : 0));
}

// The longer of the two sides counts. An animation that neither side has gives 0.
float VtSkelAnimControl::GetDuration(std::string_view aniName) const {
    const auto front = FindAnimation(SkelFront, aniName), back = FindAnimation(SkelBack, aniName);
    return std::max({0.0f, front ? front->duration : 0, back ? back->duration : 0});
}

void VtSkelAnimControl::SetToSetupPose() {
    ForEachSkeleton([](SkeletonAnimation& skeleton) {
        if (VtSkel::Skeleton* pose = skeleton.GetSkeleton()) pose->SetToSetupPose();
    });
}

void VtSkelAnimControl::SetBonesToSetupPose() {
    ForEachSkeleton([](SkeletonAnimation& skeleton) {
        if (VtSkel::Skeleton* pose = skeleton.GetSkeleton()) pose->SetBonesToSetupPose();
    });
}

void VtSkelAnimControl::ResetSkeleton() {
    ForEachSkeleton([](SkeletonAnimation& skeleton) { skeleton.Reset(); });
}

// Makes the figure's new look visible at once. The hidden skeleton loads its textures, too, so that the figure can turn
// round later.
void VtSkelAnimControl::SkeletonMeshRefresh() {
    ForEachSkeleton([](SkeletonAnimation& skeleton) { skeleton.ResetIfDue(); });
    if (SkeletonAnimation* shown = CurrentSkeleton()) shown->BuildMesh();
}

void VtSkelAnimControl::SetTintColor(const Color& tintColor) {
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.TintColor = tintColor; });
}

void VtSkelAnimControl::SetMaterialNull_Is_DrawSkip(bool isDrawSkip) {
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.MaterialNull_Is_DrawSkip = isDrawSkip; });
}

void VtSkelAnimControl::SetSpawnType(eVtSpawnType spawnType) {
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.SetSpawnType(spawnType); });
}

void VtSkelAnimControl::InitSkelMeshCashingInfo() {
    if (!SkelAnimOwner) return;
    ForEachSkeleton([&](SkeletonAnimation& skeleton) {
        // The last digit tells the sides apart, so they don't share a cached mesh: CashingKind 3
        // gives 30 for the front and 31 for the back.
        const int32_t kind = SkelAnimOwner->CashingKind() * 10 + (SkelFront == &skeleton ? 0 : 1);
        skeleton.SetMeshCashingInfo(SkelAnimOwner->IsCashingMode(), kind, SkelAnimOwner->CashingInstID());
    });
}

void VtSkelAnimControl::OnResetBefore(SkeletonAnimation& skeleton, VtSkel::AnimationState*) {
    if (SkelAnimOwner && SkelAnimOwner->IsCashingClearAtReset()) skeleton.ClearMeshCashingInfo();
}

// Relies on each reset handing over a new AnimationState. On a reused one, these callbacks would
// be added twice.
void VtSkelAnimControl::OnResetAfter(SkeletonAnimation&, VtSkel::AnimationState* state) {
    state->Start.Add({this, &VtSkelAnimControl::OnAnimationStartOrEnd});
    state->End.Add({this, &VtSkelAnimControl::OnAnimationStartOrEnd});
    state->Event.Add({this, &VtSkelAnimControl::ExecuteEventAction});
    state->Complete.Add({this, &VtSkelAnimControl::OnAnimationComplete});
}

void VtSkelAnimControl::OnAnimationComplete(VtSkel::AnimationState& state, int trackIndex, int) {
    // Set the flag before the callbacks. They may start the same state again, which clears the flag.
    if (const auto entry = state.GetCurrent(trackIndex)) AniStateCompleteDic[entry->animation->name] = true;
    // Empties nextComplete before finishing it. A routine that wakes up and has to wait again then
    // creates a new operation instead of waiting for the finished one.
    if (const auto waited = std::exchange(nextComplete, nullptr)) waited->Finish();
    // The woken routines may already have set the next state, so m_CurrentAniStateName need not
    // name the completed animation here.
    OnAniComplete();
}
