// Plays animations on one skeleton: tracks, each with a current entry, a queue behind it and a cross-fade from the
// entry before. The owner calls Update and then Apply in every frame. Listeners may change any track. If they may also
// replace the AnimationState itself, its owner has to keep it alive until the call returns.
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

    // Throws when the data has no animation of one of the names.
    void SetMix(std::string_view fromName, std::string_view toName, float duration);
    void SetMix(const Animation& from, const Animation& to, float duration);
    float GetMix(const Animation& from, const Animation& to) const;

    const std::shared_ptr<const SkeletonData> skeletonData;
    float defaultMix = 0;

private:
    std::map<std::pair<const Animation*, const Animation*>, float> animationToMixTime;
};

// Called with the track's index. A TrackEntry's listeners are called before those of its AnimationState.
struct TrackListeners {
    ::Event<AnimationState&, int> Start, End;
    ::Event<AnimationState&, int, const VtSkel::Event&> Event;
    ::Event<AnimationState&, int, int> Complete;  // the last number says how often it has played
};

struct TrackEntry : TrackListeners {
    std::shared_ptr<const Animation> animation;
    std::shared_ptr<TrackEntry> next;      // queued behind this one
    std::shared_ptr<TrackEntry> previous;  // fading out under this one
    bool loop = false;
    float delay = 0;                 // from the start of the entry before this one
    double time = 0, lastTime = -1;  // doubles, since a loop may run for days
    double posedTime = -1;           // the time that the skeleton was last posed for
    float endTime = 0, timeScale = 1;
    float mixTime = 0, mixDuration = 0;
    float mix = 1;  // the entry's own weight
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
    // Queues an animation. A delay of 0 or less counts from the time at which the previous entry should begin to fade
    // out. Throws for an unknown name.
    std::shared_ptr<TrackEntry> AddAnimation(int trackIndex, std::string_view animationName, bool loop, float delay);
    std::shared_ptr<TrackEntry> AddAnimation(int trackIndex, std::shared_ptr<const Animation> animation, bool loop,
                                             float delay);
    void ClearTrack(int trackIndex);
    void ClearTracks();
    // The track's current entry; null for an empty track.
    std::shared_ptr<TrackEntry> GetCurrent(int trackIndex) const;

    // Advances the times, reports completions, starts queued entries and clears tracks that are over.
    void Update(float delta);
    // Poses the skeleton, track by track, and fires events. An unseen skeleton is only posed when an animation ends.
    void Apply(Skeleton& skeleton, bool isSeen = true);
    // Applies the first draw order key of every playing animation.
    void ApplyFirst(Skeleton& skeleton) const;

    // How many seconds Update can advance before there is an event, a completion or a change of entries.
    float GetQuietTime() const;

    // Sets the speed of every current entry.
    void SetTimeScale(float scale);
    // For each animation that both states play, copies its time and speed from `prevState`.
    void ApplyPrevTracks(const AnimationState& prevState);
    // The longest duration among the current entries; -1 without any.
    float GetMaxEndTime() const { return maxEndTime; }
    // The frame that an Update by delta will reach. None unless a single track plays something with a duration.
    std::optional<CashingTrackInfo> GetCashingTrackInfo(float delta, int frameForSeconds) const;
    // The names of the playing animations.
    std::string ToString() const;

    const std::shared_ptr<const AnimationStateData> data;
    float timeScale = 1;
    bool IsDirtyUpdateLimit = false;  // set whenever the tracks change; whoever reads it clears it

private:
    void SetCurrent(int trackIndex, const std::shared_ptr<TrackEntry>& entry);
    std::shared_ptr<TrackEntry>& ExpandToIndex(int trackIndex);
    void CalculateMaxEndTime();

    std::vector<std::shared_ptr<TrackEntry>> tracks;
    FiredEvents events;  // a member so that its memory is reused
    float maxEndTime = -1;
};

}  // namespace VtSkel
