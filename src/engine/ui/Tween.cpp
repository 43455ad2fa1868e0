/*
 * Moves a factor between 0 and 1 over time and turns it into a node's position, angles or scale.
 * The Play methods set a signed rate and enable the component. OnFrame then adds the rate times
 * the passed time to the factor, and Sample sends the factor through the easing method and the
 * curve to OnUpdate. Clearing `started` makes the next OnFrame count the delay anew. With the
 * style Once, the tween disables itself at either end.
 */
#include "engine/ui/Tween.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"

DESCRIBE(CurveKey, void, FIELD(time), FIELD(value), FIELD(inTangent), FIELD(outTangent))
DESCRIBE(Curve, void, FIELD(keys))
ENUM_VALUES(TweenMethod, {"Linear", 0}, {"EaseIn", 1}, {"EaseOut", 2}, {"EaseInOut", 3}, {"BounceIn", 4},
            {"BounceOut", 5}, {"EaseOutQuad", 6})
ENUM_VALUES(TweenStyle, {"Once", 0}, {"Loop", 1}, {"PingPong", 2})
DESCRIBE(UITweener, Component, FIELD(method), FIELD(style), FIELD(animationCurve), FIELD(duration), FIELD(delay),
         FIELD(ignoreTimeScale), FIELD(onFinished))
DESCRIBE(PositionTween, UITweener, FIELD(from), FIELD(to))
DESCRIBE(RotationTween, UITweener, FIELD(from), FIELD(to))
DESCRIBE(ScaleTween, UITweener, FIELD(from), FIELD(to))
HANDLERS(UITweener, HANDLER(PlayForward), HANDLER(PlayReverse), HANDLER(PlayForwardWithReset),
         HANDLER(PlayReverseWithReset), HANDLER(ResetToBeginning))

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    // The keys must be sorted by time. Here `time` lies strictly between the first and the last
    // key, so `next` has a key before it and is never the end. Its time is later than `time`,
    // which keeps `span` above 0.
    auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    const CurveKey &a = *(next - 1), &b = *next;
    // A cubic Hermite curve. The tangents are slopes per unit of time, so they are scaled by
    // `span`. From value 0 to 1 with flat tangents, t = 0.25 gives 3 * 0.0625 - 2 * 0.015625 =
    // 0.15625.
    float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.inTangent;
}

float UITweener::Ease(TweenMethod method, float x) {
    constexpr float pi = std::numbers::pi_v<float>;
    x = std::clamp(x, 0.0f, 1.0f);
    auto bounce = [](float v) {
        auto arc = [v](float middle, float height) { return 7.5625f * (v - middle) * (v - middle) + height; };
        if (v < 0.363636f) return 7.5685f * v * v;
        if (v < 0.727272f) return arc(0.545454f, 0.75f);
        if (v < 0.909090f) return arc(0.818181f, 0.9375f);
        return arc(0.9545454f, 0.984375f);
    };
    switch (method) {
        case TweenMethod::EaseIn:
            return 1 - std::sin(pi / 2 * (1 - x));
        case TweenMethod::EaseOut:
            return std::sin(pi / 2 * x);
        case TweenMethod::EaseInOut:
            return x - std::sin(2 * pi * x) / (2 * pi);
        case TweenMethod::BounceIn:
            return bounce(x);
        case TweenMethod::BounceOut:
            return 1 - bounce(1 - x);
        case TweenMethod::EaseOutQuad:
            return x * (2 - x);
        default:
            return x;
    }
}

void UITweener::UpdateRate(bool forward) {
    rateDuration = duration;
    rate = duration > 0 ? 1 / duration : 1000;
    if (!forward) rate = -rate;
}

void UITweener::InitByBegin(UITweener* tweener, float duration) {
    if (!tweener) return;
    // Nothing is sampled here, so a caller of Begin can still set `from` and `to` before the first
    // frame shows them.
    tweener->started = false;
    tweener->duration = duration;
    tweener->factor = 0;
    tweener->UpdateRate(true);
    tweener->style = TweenStyle::Once;
    if (tweener->animationCurve.IsEmpty()) tweener->animationCurve = Curve::Linear();
    tweener->SetEnabled(true);
}

void UITweener::Play(bool forward) {
    // Keeps `factor` and `started`, so a tween reversed halfway goes on from there without waiting
    // for the delay again.
    UpdateRate(forward);
    SetEnabled(true);
}

void UITweener::PlayWithReset(bool forward) {
    started = false;
    UpdateRate(forward);
    factor = forward ? 0 : 1;
    Sample(factor, false);
    SetEnabled(true);
    // Counts the delay from now instead of from the next frame. The tween must be enabled before
    // this, because a tween with no duration and no delay already finishes and disables itself in
    // this call.
    OnFrame();
}

void UITweener::ResetToBeginning() {
    started = false;
    factor = IsForward() ? 0 : 1;
    Sample(factor, false);
}

void UITweener::Sample(float at, bool isFinished) {
    float eased = Ease(method, at);
    // An empty curve yields 0 for every input, so it has to be bypassed.
    OnUpdate(animationCurve.IsEmpty() ? eased : animationCurve.At(eased), isFinished);
}

// Advances the tween. In the first call, no time has passed yet, so the tween shows its first state.
void UITweener::OnFrame() {
    double now = ignoreTimeScale ? Clock::UnscaledTime() : Clock::GameTime();
    float passed = ignoreTimeScale ? Clock::UnscaledFrameTime() : Clock::FrameTime();
    if (!started) {
        started = true;
        startTime = now + delay;
        passed = 0;
    }
    if (now < startTime) return;
    if (rateDuration != duration) UpdateRate(IsForward());
    factor += rate * passed;

    if (style == TweenStyle::Loop) {
        if (factor > 1) factor -= std::floor(factor);
    } else if (style == TweenStyle::PingPong) {
        if (factor > 1 || factor < 0) {
            // Mirrors the factor back into the range: 1.2 becomes 0.8 and runs backwards, -0.1
            // becomes 0.1 and runs forwards.
            float folded = std::fmod(std::abs(factor), 2.0f);
            bool back = folded > 1;
            rate = std::abs(rate) * (back ? -1.0f : 1.0f);
            factor = back ? 2 - folded : folded;
        }
    } else if (factor > 1 || factor < 0 || (passed > 0 && (rate > 0 ? factor == 1 : factor == 0)) || duration <= 0) {
        // Lands exactly on the end that the tween was heading for, however far the last frame
        // overshot it.
        factor = rate >= 0 ? 1 : 0;
        Sample(factor, true);
        SetEnabled(false);  // before the listeners run, because a listener may start the tween again
        onFinished();
        return;
    }
    Sample(factor, false);
}

void PositionTween::OnUpdate(float factor, bool) { GetNode().SetLocalPosition(from + (to - from) * factor); }
// Interpolates each angle as a plain number: from 350 to 10 degrees, the node turns back through
// 180.
void RotationTween::OnUpdate(float factor, bool) { GetNode().SetLocalAngles(from + (to - from) * factor); }
void ScaleTween::OnUpdate(float factor, bool) { GetNode().SetLocalScale(from + (to - from) * factor); }
