/*
 * Moves nodes over several frames: Begin resets the node's single MoveTween, OnFrame advances it,
 * and `begun` remembers it, even after its arrival, until StopAll.
 */
#include "engine/ui/MoveTween.h"

#include "engine/scene/Clock.h"

DESCRIBE_EMPTY(MoveTween, Component)

static std::vector<Ref<MoveTween>> begun;

void MoveTween::Begin(Node& object, glm::vec3 target, float seconds, TweenMethod method, Callback<> onStep,
                      Callback<> onComplete) {
    MoveTween& tween = object.GetOrAdd<MoveTween>();
    tween.from = object.GetPosition();
    tween.to = target;
    tween.duration = seconds;
    tween.elapsed = 0;
    tween.method = method;
    tween.onStep = std::move(onStep);
    tween.onComplete = std::move(onComplete);
    tween.SetEnabled(true);
    // Also drops null entries, so the list holds each tween once.
    std::erase_if(begun, [&](const Ref<MoveTween>& other) { return !other || other == &tween; });
    begun.push_back(tween);
}

void MoveTween::StopAll() {
    for (const Ref<MoveTween>& tween : std::exchange(begun, {}))
        if (tween) tween->SetEnabled(false);
}

void MoveTween::OnFrame() {
    const float now = elapsed += Clock::FrameTime();
    const bool hasArrived = now >= duration;
    // With a duration of 0 the object arrives in the first frame, and the division isn't reached.
    GetNode().SetPosition(hasArrived ? to : glm::mix(from, to, UITweener::Ease(method, now / duration)));
    // Copy the callbacks before calling them. A callback may begin a new tween, which replaces onStep and onComplete.
    Callback<>{onStep}();
    // If onStep began a new move, `elapsed` is 0 again and differs from `now`; that move must not
    // be completed here.
    if (!hasArrived || !IsEnabled() || elapsed != now) return;
    SetEnabled(false);
    Callback<>{onComplete}();
}
