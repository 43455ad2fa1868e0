#include "game/field/skeletons/SkeletonAnimation.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Sight.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "game/field/skeletons/SkeletonDataAsset.h"
#include "game/field/skeletons/VtSkeletonMeshCashingMgr.h"

DESCRIBE(SkeletonAnimation, SkeletonRenderer, FIELD(_animationName), FIELD(loop), FIELD(timeScale))

void SkeletonAnimation::OnCreated() {
    SkeletonRenderer::OnCreated();
    InitAnimationName = _animationName;
}

void SkeletonAnimation::OnFrame() {
    const bool wasInSight = std::exchange(isInSight, IsSeenNow());
    isPoseDue |= isInSight && !wasInSight;
    if (const float passed = Clock::FrameTime() * timeScale; !isInSight && putOffTime + passed < quietTime) {
        if (!IsUpdateStopped()) putOffTime += passed;
        return;
    }
    Update(Clock::FrameTime(), isInSight);
}

// Whether a camera sees the skeleton. To save time, a visible skeleton checks this only in every eighth frame.
bool SkeletonAnimation::IsSeenNow() {
    constexpr int turns = 8;
    if (isPoseDue || (isInSight && (Clock::FrameNumber() + GetId()) % turns != 0)) return true;
    const std::array now{Sight::GetVersion(), GetNode().GetPoseVersion(), uint32_t(GetNode().GetLayer())};
    if (std::exchange(seenVersions, now) == now && !isInSight) return false;
    // Some animations, such as the hot-air balloon's, move the figure away from its node and back. So the skeleton also
    // counts as seen while its node is in view.
    Bounds reach = GetBounds();
    if (!reach.IsEmpty()) reach.Add(GetNode().GetPosition());
    return !Sight::IsFarFrom(reach, GetNode().GetLayer());
}

// Advances the animation by the time that passed while the skeleton was unseen.
void SkeletonAnimation::CatchUp() {
    quietTime = 0;
    seenVersions = {};  // makes IsSeenNow check again, since the skeleton's shape may change
    const float time = std::exchange(putOffTime, 0);
    if (time == 0 || !state || !skeleton) return;
    skeleton->Update(time);
    state->Update(time);
}

void SkeletonAnimation::OnLateFrame() {
    if (isInSight) SkeletonRenderer::OnLateFrame();
}

void SkeletonAnimation::Reset() {
    CatchUp();
    SkeletonRenderer::Reset();
    const auto stateData = IsValid() ? skeletonDataAsset->GetAnimationStateData() : nullptr;
    if (!stateData) return;
    OnResetBefore(*this, state.get());
    const auto oldState = std::exchange(state, std::make_shared<VtSkel::AnimationState>(stateData));
    const bool plays = !_animationName.empty();
    if (plays) {
        StartTrack();
        if (oldState) state->ApplyPrevTracks(*oldState);
        skeleton->SetToSetupPose();
    }
    OnResetAfter(*this, state.get());
    isPoseDue = true;
    if (plays) UpdateAnimation(0);
}

void SkeletonAnimation::SetAnimationName(std::string_view value) {
    if (value == _animationName) return;
    _animationName = value;
    StartTrack();
}

void SkeletonAnimation::SetAnimationFrame(std::string_view value, float time, float tScale) {
    _animationName = value;
    timeScale = tScale;
    isPoseDue = true;
    if (const auto entry = StartTrack()) entry->time = time;
}

std::shared_ptr<VtSkel::TrackEntry> SkeletonAnimation::StartTrack() {
    CatchUp();
    const auto playing = state;  // a listener may reset the component
    if (!playing) return nullptr;
    if (!_animationName.empty()) return playing->SetAnimation(0, _animationName, loop);
    playing->ClearTrack(0);
    return nullptr;
}

void SkeletonAnimation::SetTimeScale(float tScale) {
    CatchUp();
    timeScale = tScale;
    if (state) state->SetTimeScale(tScale);
}

Text SkeletonAnimation::GetAnimationName() const {
    const VtSkel::Animation* animation = GetCurrentAnimation();
    return animation ? Text(animation->name) : Text();
}

const VtSkel::Animation* SkeletonAnimation::GetCurrentAnimation() const {
    const auto entry = state ? state->GetCurrent(0) : nullptr;
    return entry ? entry->animation.get() : nullptr;
}

void SkeletonAnimation::Update(float deltaTime, bool isSeen) {
    if (!IsValid() || !state || IsUpdateStopped()) return;
    CatchUp();
    deltaTime *= timeScale;
    UpdateCashingInfo(deltaTime);
    const bool isRunning = LastTimeScale > 0 || timeScale > 0 || isPoseDue;
    LastTimeScale = timeScale;
    if (isRunning && !Advance(deltaTime, isSeen)) return;
    if (!isSeen) {
        if (state) quietTime = state->GetQuietTime();
        return;
    }
    if (IsRebuildLimitReached() && UpdateLocal.IsEmpty() && UpdateWorld.IsEmpty() && UpdateComplete.IsEmpty()) return;

    UpdateLocal(*this);
    skeleton->UpdateWorldTransform();
    if (!UpdateWorld.IsEmpty()) {
        UpdateWorld(*this);
        skeleton->UpdateWorldTransform();
    }
    UpdateComplete(*this);
}

// Advances the animation. False when a listener has destroyed the component.
bool SkeletonAnimation::Advance(float deltaTime, bool isSeen) {
    if (UseLateUpdateLimit) {
        float maxEndTime = state->GetMaxEndTime();
        // An animation without movement also needs time to fade in, so use the duration of the fade.
        if (const auto entry = maxEndTime == 0 ? state->GetCurrent(0) : nullptr; entry && entry->previous)
            maxEndTime = entry->mixDuration;
        if (maxEndTime >= 0 && (maxEndTime != LastMaxDuration || state->IsDirtyUpdateLimit)) {
            LastMaxDuration = maxEndTime;
            state->IsDirtyUpdateLimit = false;
            InitLateUpdateCheckCount();
        }
    }
    isPoseDue = false;
    if (IsRebuildLimitReached()) return true;

    const Ref<SkeletonAnimation> self = this;
    const auto playing = state;  // a listener may reset the component
    skeleton->Update(deltaTime);
    playing->Update(deltaTime);
    if (self && playing == state) playing->Apply(*skeleton, isSeen);
    if (!self) return false;
    if (timeScale <= 0 && UseLateUpdateLimit) {
        LastMaxDuration = 0;  // 0 means a still pose, whose mesh is built only once
        InitLateUpdateCheckCount();
    }
    return true;
}

void SkeletonAnimation::UpdateCashingInfo(float deltaTime) {
    IsHaveCashingTrack = false;
    if (!VtSkeletonMeshCashingMgr::IsCashingMode || !IsCashingMode || !state || IsWidgetDrawRectMode()) return;
    const auto info = state->GetCashingTrackInfo(deltaTime, VtSkeletonMeshCashingMgr::CashingFrameForSeconds);
    if (!info) return;
    IsHaveCashingTrack = true;
    CashingAnimID = info->trackAnimID;
    CashingFrame = info->trackFrame;
    CashingMaxFrame = info->trackEndFrame;
}

void SkeletonAnimation::ApplyFirst() {
    if (IsValid() && state) state->ApplyFirst(*skeleton);
}
