// Plays the animations of a skeleton. Characters and field objects use it through VtSkelAnimControl.
//
// To save time, a skeleton that no camera sees is updated only when an animation ends or has an event.
#pragma once

#include "engine/skeleton/AnimationState.h"
#include "game/field/skeletons/SkeletonRenderer.h"

class SkeletonAnimation final : public SkeletonRenderer {
    CLASS_TYPE(SkeletonAnimation)

public:
    // Calls SkeletonRenderer::Reset and replaces the animation state. The current animation continues.
    void Reset() override;

    // Starts an animation, but only if the name has changed. An empty name stops the current animation.
    void SetAnimationName(std::string_view value);
    // Starts an animation from its beginning, at the speed `tScale`.
    void SetAnimationName(std::string_view value, float tScale) { SetAnimationFrame(value, 0, tScale); }
    // Starts an animation from `time` on, at the speed `tScale`.
    void SetAnimationFrame(std::string_view value, float time, float tScale);
    // Sets the speed: 0 pauses, 1 resumes.
    void SetTimeScale(float tScale);

    // The animation on track 0, if there is one.
    Text GetAnimationName() const;
    const VtSkel::Animation* GetCurrentAnimation() const;

    // Advances the animation and updates the skeleton's pose, even if the skeleton isn't seen.
    void UpdateAnimation(float deltaTime) { Update(deltaTime, true); }
    // Finds the cached frame for the pose after deltaTime seconds.
    void UpdateCashingInfo(float deltaTime);
    // Applies the first draw-order key of each playing animation to the skeleton.
    void ApplyFirst();

    float timeScale = 1;
    bool loop = false;              // whether newly started animations loop
    std::string InitAnimationName;  // the name of the animation with which the component was created

    // Reset replaces the animation state. OnResetBefore fires before this, with the old state or null. OnResetAfter
    // fires afterwards, with the new state.
    Event<SkeletonAnimation&, VtSkel::AnimationState*> OnResetBefore, OnResetAfter;
    // Listeners may move bones in UpdateLocal and UpdateWorld. World transforms are computed after each event.
    Event<SkeletonAnimation&> UpdateLocal, UpdateWorld, UpdateComplete;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    std::shared_ptr<VtSkel::TrackEntry> StartTrack();
    void Update(float deltaTime, bool isSeen);
    bool Advance(float deltaTime, bool isSeen);
    void CatchUp();
    bool IsSeenNow();

    std::string _animationName;
    std::shared_ptr<VtSkel::AnimationState> state;
    bool isPoseDue = false;  // after a reset or a new animation: pose the skeleton once, even if paused or unseen
    bool isInSight = true;
    // The values that IsSeenNow compared last: the version of the cameras, the version of the node's pose, and the
    // node's layer.
    std::array<uint32_t, 3> seenVersions{};
    float quietTime = 0;   // seconds from the last Update until an animation ends or has an event
    float putOffTime = 0;  // how far an unseen animation lags behind, in seconds
    float LastTimeScale = 1;
};
