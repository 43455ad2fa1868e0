/*
 * Moves the layers of an Animator through their states and applies the result to tweens. OnFrame
 * gives each layer that has states a time step through Advance, which ages the playing states,
 * poses the tweens and then looks for a transition to take. Transitions and outside callers both
 * start a state through CrossFade. They share progress, where GetProgress reads a missing entry as
 * the first state at time 0.
 */
#include "engine/ui/Animator.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"

DESCRIBE(AnimatorClip, void, FIELD(length), FIELD(tweens))
DESCRIBE(AnimatorTransition, void, FIELD(to), FIELD(parameter), FIELD(equals), FIELD(exitTime), FIELD(duration))
DESCRIBE(AnimatorState, void, FIELD(name), FIELD(clips), FIELD(loops), FIELD(transitions))
DESCRIBE(AnimatorLayer, void, FIELD(name), FIELD(states))
DESCRIBE(Animator, Component, FIELD(layers), FIELD(speed))

namespace {

int32_t HashOf(const AnimatorLayer& layer, const std::string& state) {
    return Animator::StringToHash(layer.name + "." + state);
}

// The length of a state in seconds. A state without clips counts as one second long.
float LengthOf(const AnimatorState& state) {
    // Clips that all have length 0 also give one second, so callers can divide by the result.
    float longest = 0;
    for (const AnimatorClip& clip : state.clips) longest = std::max(longest, clip.length);
    return longest > 0 ? longest : 1;
}

}  // namespace

void Animator::CrossFade(int32_t fullPathHash, float seconds, int layer) {
    if (!HasStates(layer)) return;
    const AnimatorLayer& machine = layers[size_t(layer)];
    for (size_t state = 0; state < machine.states.size(); ++state) {
        if (HashOf(machine, machine.states[state].name) != fullPathHash) continue;
        // progress can be empty here, as after OnDisabled, so make room before indexing it.
        progress.resize(layers.size());
        Progress& at = progress[size_t(layer)];
        // Shown is the state being entered if a transition is under way. When A is changing to B,
        // a call for C makes B the current state, at the time it has reached, and C the next.
        at = seconds > 0 ? Progress{at.Shown(), Playing{state}, seconds} : Progress{Playing{state}};
        return Pose(layer);
    }
}

AnimatorStateInfo Animator::GetCurrentState(int layer) const {
    return HasStates(layer) ? Describe(layer, GetProgress(layer).current) : AnimatorStateInfo();
}

AnimatorStateInfo Animator::GetNextState(int layer) const {
    const std::optional<Playing> next = GetProgress(layer).next;
    return next ? Describe(layer, *next) : AnimatorStateInfo();
}

AnimatorStateInfo Animator::Describe(int layer, const Playing& playing) const {
    const AnimatorLayer& machine = layers[size_t(layer)];
    const AnimatorState& state = machine.states[playing.state];
    return {HashOf(machine, state.name), playing.time / LengthOf(state)};
}

std::span<const AnimatorClip> Animator::GetClips(int layer) const {
    if (!HasStates(layer)) return {};
    return layers[size_t(layer)].states[GetProgress(layer).Shown().state].clips;
}

void Animator::OnFrame() {
    progress.resize(layers.size());
    for (int layer = 0; layer < int(progress.size()); ++layer)
        if (HasStates(layer)) Advance(layer, Clock::FrameTime() * speed);
}

void Animator::Advance(int layer, float seconds) {
    Progress& at = progress[size_t(layer)];
    at.current.time += seconds;
    // Both states age during a transition, and no other transition is looked for until it ends.
    // The new state then keeps the time it has played: after a transition of 0.2 seconds it stands
    // at 0.2 or a little more, not at 0.
    if (at.next) {
        at.next->time += seconds;
        at.transitionLeft -= seconds;
        if (at.transitionLeft > 0) return Pose(layer);
        at = Progress{*at.next};
    }
    const Playing playing = at.current;
    Pose(layer);
    const AnimatorLayer& machine = layers[size_t(layer)];
    const AnimatorState& state = machine.states[playing.state];
    for (const AnimatorTransition& transition : state.transitions)
        if (TakeCondition(transition, playing.time / LengthOf(state)))
            return CrossFade(HashOf(machine, transition.to), transition.duration, layer);
}

bool Animator::TakeCondition(const AnimatorTransition& transition, float normalizedTime) {
    // Tested before the parameter, so that a trigger set too early waits instead of being used up.
    // With exitTime 0.5 and a state of 2 seconds, this passes from 1 second on.
    if (normalizedTime < transition.exitTime) return false;
    if (transition.parameter.empty()) return true;
    Parameter& parameter = parameters[transition.parameter];
    if (parameter.value != transition.equals) return false;
    if (parameter.isTrigger) parameter.value = 0;
    return true;
}

void Animator::Pose(int layer) {
    const Playing playing = GetProgress(layer).Shown();
    const AnimatorState& state = layers[size_t(layer)].states[playing.state];
    const float time = state.loops ? std::fmod(playing.time, LengthOf(state)) : playing.time;
    // A clip shorter than its state holds its end: at 0.45 seconds, a clip of 0.3 gets 1 and a
    // clip of 0.6 gets 0.75. A clip of length 0 gets 1 without a division.
    for (const AnimatorClip& clip : state.clips)
        for (const Ref<UITweener>& tween : clip.tweens)
            if (tween) tween->Sample(time < clip.length ? time / clip.length : 1, time >= clip.length);
}
