/*
 * Plays a set of timelines onto a skeleton for a span of time, and finds or collects the events in
 * that span. Mix and CollectEvents wrap both ends of the span for a loop before they hand it to
 * the timelines. The event functions find their timelines by binary search, so SortTimelines must
 * have run before them.
 */
#include "engine/skeleton/Animation.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

std::shared_ptr<Animation> Animation::MakeClone() const {
    // This copies only the pointers, so the loop must replace each one, or both animations would
    // share their timelines.
    auto clone = std::make_shared<Animation>(*this);
    for (std::shared_ptr<Timeline>& timeline : clone->timelines) timeline = timeline->MakeClone();
    return clone;
}

void Animation::SortTimelines() {
    RemoveSplitTimelines();
    std::ranges::stable_sort(timelines, {}, &Timeline::kind);
}

void Animation::RemoveSplitTimelines() {
    std::erase_if(timelines, [](const std::shared_ptr<Timeline>& timeline) {
        return timeline->kind == Timeline::Kind::FFD && static_cast<const FFDTimeline&>(*timeline).isSplitData;
    });
}

void Animation::Mix(Skeleton& skeleton, float lastTime, float time, bool loop, FiredEvents* events, float alpha) const {
    if (loop) Loop(lastTime, time);
    for (const std::shared_ptr<Timeline>& timeline : timelines)
        timeline->Apply(skeleton, lastTime, time, events, alpha);
}

static auto EventsOf(const Animation& animation) {
    const auto kindOf = [](const std::shared_ptr<Timeline>& timeline) { return timeline->kind; };
    return std::ranges::equal_range(animation.timelines, Timeline::Kind::Event, {}, kindOf);
}

float Animation::FindNextEvent(float time) const {
    float next = duration;
    // Walks back from the last key and stops at the first one that isn't later than `time`. With
    // keys at 1, 2 and 3, a `time` of 1.5 and a duration of 4, it visits 3 and 2, and gives 2.
    for (const std::shared_ptr<Timeline>& timeline : EventsOf(*this))
        for (size_t i = timeline->GetFrameCount(); i-- > 0 && timeline->GetFrameTime(i) > time;)
            next = std::min(next, timeline->GetFrameTime(i));
    return next;
}

void Animation::CollectEvents(Skeleton& skeleton, float lastTime, float time, bool loop, FiredEvents& events) const {
    if (loop) Loop(lastTime, time);
    for (const std::shared_ptr<Timeline>& timeline : EventsOf(*this))
        timeline->Apply(skeleton, lastTime, time, &events, 1);
}

void Animation::Loop(float& lastTime, float& time) const {
    if (duration == 0) return;
    time = Remainder(time, duration);
    // The lastTime of a new track is negative. It must stay negative, or the events at time 0 would be skipped.
    if (lastTime > 0) lastTime = Remainder(lastTime, duration);
}

void Animation::ApplyFirst(Skeleton& skeleton) const {
    for (const std::shared_ptr<Timeline>& timeline : timelines)
        if (timeline->kind == Timeline::Kind::DrawOrder)
            timeline->Apply(skeleton, -1, timeline->GetFrameTime(0), nullptr, 1);
}

}  // namespace VtSkel
