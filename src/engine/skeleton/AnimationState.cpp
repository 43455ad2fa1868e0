/*
 * Runs a queue of animations on each track, with cross-fades between them, and calls listeners on
 * the way. Update moves `time` on and decides on completions, queued starts and removals; Apply
 * poses the skeleton and then sets `lastTime`. Update compares the two times, so it needs an Apply
 * after it, or the next Update reports the same completion again. Listeners may change the tracks
 * during these calls, so the code holds entries by shared_ptr and looks the tracks up again
 * afterwards.
 */
#include "engine/skeleton/AnimationState.h"

#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

namespace {

std::shared_ptr<Animation> RequireAnimation(const SkeletonData& data, std::string_view name) {
    std::shared_ptr<Animation> animation = data.FindAnimation(name);
    if (!animation) throw SkeletonException("Animation not found: " + std::string(name));
    return animation;
}

std::shared_ptr<TrackEntry> MakeEntry(std::shared_ptr<const Animation> animation, bool loop) {
    if (!animation) throw SkeletonException("animation cannot be null.");
    auto entry = std::make_shared<TrackEntry>();
    // Must come before the move, which leaves `animation` null.
    entry->endTime = animation->duration;
    entry->animation = std::move(animation);
    entry->loop = loop;
    return entry;
}

// Converts an entry's `time` or `lastTime` to a time in its animation. Without a loop, the animation stays at its end.
float TimeIn(const TrackEntry& entry, double time) {
    if (!entry.loop) return float(std::min(time, double(entry.endTime)));
    const float duration = entry.animation->duration;
    // A negative time passes unchanged, because the -1 of a new entry means that not even the
    // events at time 0 have fired.
    return time > 0 && duration > 0 ? Remainder(time, duration) : float(time);
}

bool HasCompleted(const TrackEntry& entry) {
    if (!entry.loop) return entry.lastTime < entry.endTime && entry.time >= entry.endTime;
    // A loop completes whenever a new round begins. One update can cover more than a round.
    const auto roundOf = [&](double time) { return std::floor(time / entry.endTime); };
    // With an endTime of 2, going from 1.9 to 4.1 moves from round 0 to round 2. A new entry's
    // lastTime of -1 would lie in round -1, so without the check for lastTime >= 0, its first
    // update would count as a completion.
    return entry.endTime != 0 && entry.lastTime >= 0 && roundOf(entry.time) > roundOf(entry.lastTime);
}

}  // namespace

void AnimationStateData::SetMix(std::string_view fromName, std::string_view toName, float duration) {
    const std::shared_ptr<Animation> from = RequireAnimation(*skeletonData, fromName);
    SetMix(*from, *RequireAnimation(*skeletonData, toName), duration);
}

void AnimationStateData::SetMix(const Animation& from, const Animation& to, float duration) {
    // The key is an ordered pair of addresses. A fade from A to B says nothing about B to A, and a
    // clone of an animation gets the default.
    animationToMixTime[{&from, &to}] = duration;
}

float AnimationStateData::GetMix(const Animation& from, const Animation& to) const {
    const auto found = animationToMixTime.find({&from, &to});
    return found == animationToMixTime.end() ? defaultMix : found->second;
}

AnimationState::AnimationState(std::shared_ptr<const AnimationStateData> shared) : data(std::move(shared)) {
    if (!data) throw SkeletonException("data cannot be null.");
}

std::shared_ptr<TrackEntry> AnimationState::SetAnimation(int trackIndex, std::string_view animationName, bool loop) {
    std::shared_ptr<Animation> animation = data->skeletonData->FindAnimation(animationName);
    return animation ? SetAnimation(trackIndex, std::move(animation), loop) : nullptr;
}

std::shared_ptr<TrackEntry> AnimationState::SetAnimation(int trackIndex, std::shared_ptr<const Animation> animation,
                                                         bool loop) {
    std::shared_ptr<TrackEntry> entry = MakeEntry(std::move(animation), loop);
    SetCurrent(trackIndex, entry);
    return entry;
}

std::shared_ptr<TrackEntry> AnimationState::AddAnimation(int trackIndex, std::string_view animationName, bool loop,
                                                         float delay) {
    return AddAnimation(trackIndex, RequireAnimation(*data->skeletonData, animationName), loop, delay);
}

std::shared_ptr<TrackEntry> AnimationState::AddAnimation(int trackIndex, std::shared_ptr<const Animation> animation,
                                                         bool loop, float delay) {
    std::shared_ptr<TrackEntry> entry = MakeEntry(std::move(animation), loop);
    std::shared_ptr<TrackEntry>& track = ExpandToIndex(trackIndex);
    TrackEntry* last = track.get();
    while (last && last->next) last = last->next.get();
    (last ? last->next : track) = entry;
    // With an endTime of 2, a mix of 0.2 and a `delay` of -0.5, the entry starts at 1.3, and the
    // fade is over at 1.5. On an empty track there is no previous animation to count from.
    if (delay <= 0) delay = last ? delay + last->endTime - data->GetMix(*last->animation, *entry->animation) : 0;
    entry->delay = delay;
    CalculateMaxEndTime();
    return entry;
}

void AnimationState::SetCurrent(int trackIndex, const std::shared_ptr<TrackEntry>& entry) {
    if (const std::shared_ptr<TrackEntry> current = ExpandToIndex(trackIndex)) {
        // Takes the older fading entry off `current`, so that the chain of `previous` pointers
        // can't grow with every change.
        const std::shared_ptr<TrackEntry> fading = std::exchange(current->previous, nullptr);
        current->next = nullptr;  // or else `current` and `entry` could own each other
        current->End(*this, trackIndex);
        End(*this, trackIndex);
        entry->mixDuration = data->GetMix(*current->animation, *entry->animation);
        if (entry->mixDuration > 0) {
            // If two animations were visible, only the more visible animation now fades out.
            entry->mixTime = 0;
            // With a mixTime of 0.1 and a mixDuration of 0.4, `current` is at 0.25, so the older
            // entry stays and `current` vanishes. The division runs only if `fading` is set, which
            // happens here only with a positive mixDuration.
            entry->previous = fading && current->mixTime / current->mixDuration < 0.5f ? fading : current;
        }
    }
    // Looks the track up again, because an End listener may have resized `tracks` and so moved its
    // elements. The entry is in place before the Start listeners run, so they see it as the
    // current one.
    ExpandToIndex(trackIndex) = entry;
    entry->Start(*this, trackIndex);
    CalculateMaxEndTime();
    Start(*this, trackIndex);
}

std::shared_ptr<TrackEntry>& AnimationState::ExpandToIndex(int trackIndex) {
    if (trackIndex < 0) throw SkeletonException("trackIndex cannot be negative.");
    if (size_t(trackIndex) >= tracks.size()) tracks.resize(size_t(trackIndex) + 1);
    return tracks[size_t(trackIndex)];
}

void AnimationState::CalculateMaxEndTime() {
    maxEndTime = -1;
    for (const std::shared_ptr<TrackEntry>& entry : tracks)
        if (entry) maxEndTime = std::max(maxEndTime, entry->endTime);
    if (!tracks.empty()) IsDirtyUpdateLimit = true;
}

void AnimationState::ClearTrack(int trackIndex) {
    // The copy keeps the entry alive while its listeners run.
    const std::shared_ptr<TrackEntry> current = GetCurrent(trackIndex);
    if (!current) return;
    current->End(*this, trackIndex);
    End(*this, trackIndex);
    // An End listener may already have put a new animation on the track, and that one must stay.
    if (GetCurrent(trackIndex) == current) tracks[size_t(trackIndex)] = nullptr;
    CalculateMaxEndTime();
}

void AnimationState::ClearTracks() {
    for (int i = 0, count = int(tracks.size()); i < count; ++i) ClearTrack(i);
    tracks.clear();
    CalculateMaxEndTime();
}

std::shared_ptr<TrackEntry> AnimationState::GetCurrent(int trackIndex) const {
    // The cast turns a negative index into a huge number, which fails the range check.
    return size_t(trackIndex) < tracks.size() ? tracks[size_t(trackIndex)] : nullptr;
}

void AnimationState::Update(float delta) {
    delta *= timeScale;
    for (int i = 0; size_t(i) < tracks.size(); ++i) {
        TrackEntry* current = tracks[size_t(i)].get();
        if (!current) continue;
        const float trackDelta = delta * current->timeScale;
        current->time += trackDelta;
        if (current->previous) {
            // The fading entry runs at the current entry's speed; its own timeScale no longer
            // matters.
            current->previous->time += trackDelta;
            current->mixTime += trackDelta;
        }
        if (HasCompleted(*current)) {
            const std::shared_ptr<TrackEntry> completed = tracks[size_t(i)];
            // An entry without a duration can't be divided by its endTime, and counts as played
            // once. For a loop with an endTime of 2 and a `time` of 4.1, `count` is 2.
            const int count = completed->endTime == 0 ? 1 : Truncate(float(completed->time / completed->endTime));
            completed->Complete(*this, i, count);
            Complete(*this, i, count);
            if (GetCurrent(i) != completed) continue;  // a listener has cleared the track or changed its animation
        }
        if (current->next) {
            // SetCurrent resets current->next, so this copy must keep the entry alive.
            const std::shared_ptr<TrackEntry> next = current->next;
            // The excess over the delay becomes the new entry's time: a lastTime of 1.35 and a
            // delay of 1.3 start it at 0.05. Before that, the result is negative and the entry
            // keeps waiting.
            next->time = current->lastTime - next->delay;
            if (next->time >= 0) SetCurrent(i, next);
        } else if (!current->loop && current->lastTime >= current->endTime) {
            // The condition uses lastTime rather than `time`, so that Apply has reached the end
            // and fired the last events before the track is cleared.
            ClearTrack(i);
        }
    }
}

void AnimationState::Apply(Skeleton& skeleton, bool isSeen) {
    for (int i = 0; size_t(i) < tracks.size(); ++i) {
        TrackEntry* current = tracks[size_t(i)].get();
        if (!current) continue;
        // When an animation that doesn't loop has ended, Update removes or replaces it. So its last pose is applied
        // now, even if the skeleton is unseen.
        const bool hasEnded = !current->loop && current->time >= current->endTime;
        const bool isPosed = isSeen || (hasEnded && current->posedTime < current->endTime);
        float alpha = current->mix;
        if (const TrackEntry* previous = current->previous.get()) {
            const float previousTime = TimeIn(*previous, previous->time);
            // The fading animation is applied in full, and the current one is then mixed over it.
            // The null keeps the fading animation's events from firing.
            if (isPosed) previous->animation->Apply(skeleton, previousTime, previousTime, previous->loop, nullptr);
            alpha = current->mixTime / current->mixDuration * current->mix;
            if (alpha >= 1) {
                alpha = 1;
                current->previous = nullptr;
            }
        }
        events.clear();
        const float time = TimeIn(*current, current->time);
        // Returns the start time for Mix and CollectEvents. If it is later than `time`, they assume that the animation
        // has looped. So an animation that plays once needs std::min.
        const auto from = [&](double last) {
            // An entry's times run on past its end. With an endTime of 2 and a lastTime of 2.3,
            // `time` is 2, so this gives 2, and no loop is assumed.
            return current->loop ? TimeIn(*current, last) : float(std::min(last, double(time)));
        };
        const Animation& animation = *current->animation;
        // Mix collects the events since posedTime. If posedTime is earlier than lastTime, some of these events have
        // already fired. In that case, CollectEvents collects the events instead.
        const bool wasPosed = current->posedTime == current->lastTime;
        if (isPosed)
            animation.Mix(skeleton, from(current->posedTime), time, current->loop, wasPosed ? &events : nullptr, alpha);
        if (!isPosed || !wasPosed)
            animation.CollectEvents(skeleton, from(current->lastTime), time, current->loop, events);
        current->lastTime = current->time;
        // While the skeleton is unseen, posedTime falls behind lastTime. The next posed frame sees
        // this and collects its events separately.
        if (isPosed) current->posedTime = current->time;
        if (events.empty()) continue;

        // Uses local variables, because a listener may replace the entry or call Apply.
        const std::shared_ptr<TrackEntry> applied = tracks[size_t(i)];
        FiredEvents fired = std::move(events);
        for (const VtSkel::Event* event : fired) {
            applied->Event(*this, i, *event);
            Event(*this, i, *event);
        }
        events = std::move(fired);
    }
}

float AnimationState::GetQuietTime() const {
    float quiet = std::numeric_limits<float>::max();
    for (const std::shared_ptr<TrackEntry>& entry : tracks) {
        const float speed = entry ? timeScale * entry->timeScale : 0;
        if (speed == 0) continue;
        const float time = entry->loop ? Remainder(entry->time, entry->endTime) : float(entry->time);
        const bool isNew = entry->lastTime < 0;
        // A new entry hasn't fired its events at time 0 yet. The negated comparison is also true
        // for NaN, so an unusable time gives 0, too.
        if (speed < 0 || isNew || entry->previous || entry->next || !(time < entry->endTime)) return 0;
        // FindNextEvent gives the animation's end if no event is left, so completions count as
        // well. From 0.5 to an event at 1.5, a speed of 2 takes 0.5 seconds.
        quiet = std::min(quiet, (entry->animation->FindNextEvent(time) - time) / speed);
    }
    return quiet;
}

void AnimationState::ApplyFirst(Skeleton& skeleton) const {
    for (const std::shared_ptr<TrackEntry>& entry : tracks)
        if (entry) entry->animation->ApplyFirst(skeleton);
}

void AnimationState::SetTimeScale(float scale) {
    for (const std::shared_ptr<TrackEntry>& entry : tracks)
        if (entry) entry->timeScale = scale;
}

void AnimationState::ApplyPrevTracks(const AnimationState& prevState) {
    for (const std::shared_ptr<TrackEntry>& old : prevState.tracks) {
        for (const std::shared_ptr<TrackEntry>& entry : tracks) {
            // Compares names instead of pointers, since the two states may use different Animation
            // objects. If several old tracks play the same animation, the last one wins.
            if (!old || !entry || old->animation->name != entry->animation->name) continue;
            entry->time = old->time;
            entry->timeScale = old->timeScale;
        }
    }
}

std::optional<CashingTrackInfo> AnimationState::GetCashingTrackInfo(float delta, int frameForSeconds) const {
    if (tracks.size() != 1 || !tracks[0] || !(tracks[0]->endTime > 0)) return std::nullopt;
    const TrackEntry& entry = *tracks[0];
    const float time = TimeIn(entry, entry.time + timeScale * delta * entry.timeScale);
    // The hash may differ between runs of the program, so don't save it. With an endTime of 1 and
    // 30 frames per second, the last frame is 30 and trackEndFrame is 31.
    return CashingTrackInfo{int(std::hash<std::string>()(entry.animation->name)),
                            Truncate(time * float(frameForSeconds)),
                            Truncate(entry.endTime * float(frameForSeconds)) + 1};
}

std::string AnimationState::ToString() const {
    std::string names;
    for (const std::shared_ptr<TrackEntry>& entry : tracks)
        if (entry) names += (names.empty() ? "" : ", ") + entry->animation->name;
    return names.empty() ? "<none>" : names;
}

}  // namespace VtSkel
