// A skeleton renderer that plays an animation by name. Characters and field objects drive it through VtSkelAnimControl;
// windows use it directly. A paused or still skeleton is posed and built once, and then costs next to nothing. One that
// no camera sees costs little, too: it only advances when an event or a completion is due, and when it comes into view.
#pragma once

#include "engine/skeleton/AnimationState.h"
#include "game/field/skeletons/SkeletonRenderer.h"

class SkeletonAnimation final : public SkeletonRenderer {
    CLASS_TYPE(SkeletonAnimation)

public:
    // Builds the skeleton and the animation state anew. An animation that was playing goes on from where it was.
    void Reset() override;

    // In the next three setters, an empty name stops the animation, and an unknown name lets it play on.
    // Starts an animation. Does nothing when the name is the one last set.
    void SetAnimationName(std::string_view value);
    // Starts an animation from its beginning, at the speed `tScale`.
    void SetAnimationName(std::string_view value, float tScale) { SetAnimationFrame(value, 0, tScale); }
    // Starts an animation from `time` on, at the speed `tScale`.
    void SetAnimationFrame(std::string_view value, float time, float tScale);
    // Sets the speed: 0 pauses, 1 resumes.
    void SetTimeScale(float tScale);

    // What track 0 plays; none or null when it is empty.
    Text GetAnimationName() const;
    const VtSkel::Animation* GetCurrentAnimation() const;

    // Advances the animation and poses the skeleton, whether it is seen or not.
    void UpdateAnimation(float deltaTime) { Update(deltaTime, true); }
    // Finds the frame of the mesh cache that an update by deltaTime will reach.
    void UpdateCashingInfo(float deltaTime);
    // Applies the first draw order key of every playing animation.
    void ApplyFirst();

    float timeScale = 1;
    bool loop = false;              // loops the animations that are started from now on
    std::string InitAnimationName;  // the animation's name at creation

    // OnResetBefore gives the old state, which is null at first, and OnResetAfter the new one. Listeners of the old
    // state must subscribe to the new one.
    Event<SkeletonAnimation&, VtSkel::AnimationState*> OnResetBefore, OnResetAfter;
    // For code that moves bones: the world transforms are computed after UpdateLocal and again after UpdateWorld.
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
    // The versions of the view, the pose and the layer at the last check whether the skeleton is seen.
    std::array<uint32_t, 3> seenVersions{};
    float quietTime = 0;   // how long an unseen skeleton need not advance, since no event is due
    float putOffTime = 0;  // how far the animation lags behind, because it was out of sight
    float LastTimeScale = 1;
};
