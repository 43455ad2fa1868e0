// The base class of tweens, which change a node gradually. In each frame, OnUpdate gets an eased factor from 0 to 1.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/scene/Node.h"
#include "engine/ui/Curve.h"

enum class TweenMethod : int32_t { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut, EaseOutQuad };
enum class TweenStyle : int32_t { Once, Loop, PingPong };
ENUM_TYPE(TweenMethod)
ENUM_TYPE(TweenStyle)

class UITweener : public Component {
    CLASS_TYPE(UITweener)

public:
    TweenMethod method = TweenMethod::Linear;
    TweenStyle style = TweenStyle::Once;
    Curve animationCurve = Curve::Linear();  // applied after `method`; an empty curve changes nothing
    float duration = 1;
    float delay = 0;
    bool ignoreTimeScale = true;
    // Fires when a tween finishes, forward or in reverse. This happens only with the style Once. Calls of
    // Sample don't fire it.
    EventList onFinished;

    // Where the tween is: 0 at its start, 1 at its end.
    float GetFactor() const { return factor; }
    bool IsForward() const { return rate >= 0; }

    // Plays the tween from its current state, towards its end or back to its start.
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    // Plays the tween from its start, or backwards from its end. Applies the first state at once.
    void PlayForwardWithReset() { PlayWithReset(true); }
    void PlayReverseWithReset() { PlayWithReset(false); }
    // Goes back to factor 0, or to factor 1 if the tween plays in reverse. Doesn't start the tween.
    void ResetToBeginning();
    // Shows the tween's state at the factor `at`, which is 0 at the tween's start and 1 at its end.
    void Sample(float at, bool isFinished);

    // Plays a tween once, forward from the beginning. The tween keeps its curve and its listeners.
    static void InitByBegin(UITweener* tweener, float duration);
    // Plays the object's tween of class T once, at an even speed. If the object has no such tween, adds one first.
    template <class T>
    static T& Begin(Node& object, float duration) {
        T& tween = object.GetOrAdd<T>();
        tween.animationCurve = Curve::Linear();
        tween.method = TweenMethod::Linear;
        InitByBegin(&tween, duration);
        return tween;
    }

    // Applies an easing method to a factor.
    static float Ease(TweenMethod method, float factor);

protected:
    // Shows the tween's state. The easing method and the curve have already been applied to `factor`.
    virtual void OnUpdate(float factor, bool isFinished) = 0;
    void OnFrame() override;

private:
    void Play(bool forward);
    void PlayWithReset(bool forward);
    void UpdateRate(bool forward);

    float factor = 0;
    float rate = 1;          // by how much `factor` changes per second; negative in reverse
    float rateDuration = 1;  // the value of `duration` when `rate` was set
    double startTime = 0;
    bool started = false;
};

// The plain tweens that layouts use. Their values are in local space.
class PositionTween : public UITweener {
    CLASS_TYPE(PositionTween)
public:
    glm::vec3 from{0}, to{0};

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class RotationTween : public UITweener {
    CLASS_TYPE(RotationTween)
public:
    glm::vec3 from{0}, to{0};  // degrees
protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class ScaleTween : public UITweener {
    CLASS_TYPE(ScaleTween)
public:
    glm::vec3 from{1}, to{1};

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
