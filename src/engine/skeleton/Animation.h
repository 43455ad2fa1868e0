// A named set of timelines with a duration in seconds, shared by all skeletons of one SkeletonData.
#pragma once

#include "engine/skeleton/Timeline.h"

namespace VtSkel {

class Animation {
public:
    Animation(std::string name, std::vector<std::shared_ptr<Timeline>> timelines, float duration)
        : name(std::move(name)), duration(duration), timelines(std::move(timelines)) {}
    // An animation with copies of all timelines.
    std::shared_ptr<Animation> MakeClone() const;

    // Both functions remove the timelines whose skin is in a separate file.
    void SortTimelines();  // also sorts the timelines by kind
    void RemoveSplitTimelines();

    // Poses the skeleton for `time`. If `events` isn't null, adds the events since lastTime to it.
    void Apply(Skeleton& skeleton, float lastTime, float time, bool loop, FiredEvents* events) const {
        Mix(skeleton, lastTime, time, loop, events, 1);
    }
    // Like Apply, but moves the pose only a fraction of the way. `alpha` is this fraction, from 0 to 1.
    void Mix(Skeleton& skeleton, float lastTime, float time, bool loop, FiredEvents* events, float alpha) const;
    // The time of the next event after `time`, or the animation's end.
    float FindNextEvent(float time) const;
    // Adds the events as Apply does, but leaves the pose as it is.
    void CollectEvents(Skeleton& skeleton, float lastTime, float time, bool loop, FiredEvents& events) const;
    // Applies the first draw order key, even if this key's time is later than 0.
    void ApplyFirst(Skeleton& skeleton) const;

    std::string name;
    float duration;
    std::vector<std::shared_ptr<Timeline>> timelines;

private:
    void Loop(float& lastTime, float& time) const;
};

}  // namespace VtSkel
