// Plays animations on one or more tracks of a skeleton. The owner calls Update and then Apply in every frame. Keep a
// shared_ptr to the AnimationState during these calls, because a listener may release it.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/skeleton/SkeletonData.h"

namespace VtSkel {

class AnimationState;

// The cross-fade durations between the animations of one SkeletonData.
class AnimationStateData {
public:
    explicit AnimationStateData(std::shared_ptr<const SkeletonData> skeletonData)
        : skeletonData(std::move(skeletonData)) {}

    // Throws if the skeleton lacks one of the two animations.
    void SetMix(std::string_view fromName, std::string_view toName, float duration);
    void SetMix(const Animation& from, const Animation& to, float duration);
    float GetMix(const Animation& from, const Animation& to) const;

    const std::shared_ptr<const SkeletonData> skeletonData;
    float defaultMix = 0;

private:
    std::map<std::pair<const Animation*, const Animation*>, float> animationToMixTime;
};

// Every listener receives the track's index. The listeners of a TrackEntry are called before those of the
// AnimationState.
struct TrackListeners {
    ::Event<AnimationState&, int> Start, End;
    ::Event<AnimationState&, int, const VtSkel::Event&> Event;
    ::Event<AnimationState&, int, int> Complete;  // the last number says how often the animation has played
};

struct TrackEntry : TrackListeners {
    std::shared_ptr<const Animation> animation;
    std::shared_ptr<TrackEntry> next;      // queued behind this one
    std::shared_ptr<TrackEntry> previous;  // fading out under this one
    bool loop = false;
    float delay = 0;                 // a queued entry starts this many seconds after the previous entry's start
    double time = 0, lastTime = -1;  // double, because a loop may run for days
    double posedTime = -1;           // the value of `time` when the skeleton was last posed
    float endTime = 0, timeScale = 1;
    float mixTime = 0, mixDuration = 0;
    float mix = 1;  // how strongly the animation is applied once any cross-fade has ended
};

// Identifies a frame of an animation, for a cache of meshes.
struct CashingTrackInfo {
    int trackAnimID, trackFrame, trackEndFrame;
};

class AnimationState : public TrackListeners {
public:
    explicit AnimationState(std::shared_ptr<const AnimationStateData> data);

    // Replaces what a track plays. An unknown name changes nothing and gives null.
    std::shared_ptr<TrackEntry> SetAnimation(int trackIndex, std::string_view animationName, bool loop);
    std::shared_ptr<TrackEntry> SetAnimation(int trackIndex, std::shared_ptr<const Animation> animation, bool loop);
    // Queues an animation. A positive `delay` is the time from the start of the previous animation, in seconds. If
    // `delay` is 0, the cross-fade ends when the previous animation ends. If `delay` is -0.5, the cross-fade ends half
    // a second before that. Throws for an unknown name.
    std::shared_ptr<TrackEntry> AddAnimation(int trackIndex, std::string_view animationName, bool loop, float delay);
    std::shared_ptr<TrackEntry> AddAnimation(int trackIndex, std::shared_ptr<const Animation> animation, bool loop,
                                             float delay);
    void ClearTrack(int trackIndex);
    void ClearTracks();
    // The track's current entry; null for an empty track.
    std::shared_ptr<TrackEntry> GetCurrent(int trackIndex) const;

    // Advances the times, reports completions, starts queued entries and clears tracks that are over.
    void Update(float delta);
    // Poses the skeleton, track by track, and fires events. An unseen skeleton is posed only when an animation ends.
    void Apply(Skeleton& skeleton, bool isSeen = true);
    // Applies the first draw-order key of each playing animation.
    void ApplyFirst(Skeleton& skeleton) const;

    // How many seconds Update can advance before there is an event, a completion or a change of entries.
    float GetQuietTime() const;

    // Sets the speed of every current entry.
    void SetTimeScale(float scale);
    // For each animation that both states play, copies its time and speed from `prevState`.
    void ApplyPrevTracks(const AnimationState& prevState);
    // The longest duration among the current entries, or -1 if all tracks are empty.
    float GetMaxEndTime() const { return maxEndTime; }
    // The frame that Update(delta) will reach. Works only while exactly one animation plays and has a duration.
    std::optional<CashingTrackInfo> GetCashingTrackInfo(float delta, int frameForSeconds) const;
    // The names of the playing animations.
    std::string ToString() const;

    const std::shared_ptr<const AnimationStateData> data;
    float timeScale = 1;
    bool IsDirtyUpdateLimit = false;  // set when the tracks change; SkeletonAnimation resets it

private:
    void SetCurrent(int trackIndex, const std::shared_ptr<TrackEntry>& entry);
    std::shared_ptr<TrackEntry>& ExpandToIndex(int trackIndex);
    void CalculateMaxEndTime();

    std::vector<std::shared_ptr<TrackEntry>> tracks;
    FiredEvents events;  // a member, so that its memory is reused
    float maxEndTime = -1;
};

}  // namespace VtSkel
