// A skeleton renderer that plays an animation by name. Characters and field objects drive it through VtSkelAnimControl;
// windows use it directly. The mesh of a paused or still skeleton is built only once. While no camera sees a skeleton,
// the skeleton only advances when an event or the end of an animation is due.
#pragma once

#include "engine/skeleton/AnimationState.h"
#include "game/field/skeletons/SkeletonRenderer.h"

class SkeletonAnimation final : public SkeletonRenderer {
    CLASS_TYPE(SkeletonAnimation)

public:
    // Builds the skeleton and the animation state anew. An animation that was playing goes on from where it was.
    void Reset() override;

    // In the next three setters, an empty name stops the animation, and an unknown name lets it play on.
    // Starts an animation. Does nothing if the same name was set last time.
    void SetAnimationName(std::string_view value);
    // Starts an animation from its beginning, at the speed `tScale`.
    void SetAnimationName(std::string_view value, float tScale) { SetAnimationFrame(value, 0, tScale); }
    // Starts an animation from `time` on, at the speed `tScale`.
    void SetAnimationFrame(std::string_view value, float time, float tScale);
    // Sets the speed: 0 pauses, 1 resumes.
    void SetTimeScale(float tScale);

    // The animation on track 0. If the track is empty, the name is none and the pointer is null.
    Text GetAnimationName() const;
    const VtSkel::Animation* GetCurrentAnimation() const;

    // Advances the animation and poses the skeleton, whether it is seen or not.
    void UpdateAnimation(float deltaTime) { Update(deltaTime, true); }
    // Chooses the frame in the mesh cache that shows the animation after an update by deltaTime.
    void UpdateCashingInfo(float deltaTime);
    // Applies the first draw order key of every playing animation.
    void ApplyFirst();

    float timeScale = 1;
    bool loop = false;              // loops the animations that are started from now on
    std::string InitAnimationName;  // the animation's name at creation

    // Reset makes a new animation state. OnResetBefore passes the old state, which is null at first. OnResetAfter
    // passes the new state. Code that listens to the old state must then subscribe to the new state.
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
    // The versions of the cameras' view and of the node's pose, and the node's layer, at the last check in IsSeenNow.
    std::array<uint32_t, 3> seenVersions{};
    float quietTime = 0;   // seconds without events after the last Update; an unseen skeleton skips them
    float putOffTime = 0;  // seconds that the skeleton has skipped so far while it was unseen
    float LastTimeScale = 1;
};
