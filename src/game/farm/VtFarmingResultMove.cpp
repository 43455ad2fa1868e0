/*
 * Moves an icon through one flight, run as a routine. ShowAction works out the start and the first
 * landing point, stops any earlier flight and starts _ShowAction. That routine waits for the
 * icon's turn, plays the bounces frame by frame, rests, and leaves the last stretch to a tween
 * along a Bezier curve. Then it calls OnComplete and OnActionFinished, in this order. Positions
 * are in world or local space, depending on tweenData.worldSpacePos.
 */
#include "game/farm/VtFarmingResultMove.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/base/Members.h"
#include "engine/base/Random.h"
#include "engine/scene/Clock.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "ui/tween/VtUITweenTransform.h"

DESCRIBE(VtFarmingResultMove, Component, FIELD(SpawnGapSeconds), FIELD(BounceSeconds), FIELD(BounceCount),
         FIELD(BounceRandomMinRange), FIELD(BounceRandomMaxRange), FIELD(BounceStartHeight), FIELD(BounceMaxHeight),
         FIELD(BounceRangeAttenuationRatio), FIELD(BounceHeightAttenuationRatio), FIELD(BounceSecondsAttenuationRatio),
         FIELD(BounceHeightCurve), FIELD(BounceMoveCurve), FIELD(AbsorbWaitSeconds), FIELD(Control0Pos),
         FIELD(Control0Size), FIELD(Control1Pos), FIELD(Control1Size), FIELD(tweenData))
HANDLERS(VtFarmingResultMove, HANDLER(OnDespawned))

void VtFarmingResultMove::ShowAction(int32_t createIndex, glm::vec3 currentPos, const glm::vec3& targetPos) {
    // The icon starts above the given position, but the first bounce lands at that position's
    // height.
    mStartPos = {currentPos.x, currentPos.y + BounceStartHeight};
    mTargetPos = targetPos;
    SetPosition(mStartPos);
    // If either limit is zero or less, the icon bounces on the spot. Otherwise the side is drawn
    // separately from the distance: with limits of 1 and 2 it lands 1 to 2 units to the left or
    // right, never closer.
    if (BounceRandomMinRange > 0 && BounceRandomMaxRange > 0) {
        const float range = Random::Range(BounceRandomMinRange, BounceRandomMaxRange);
        currentPos.x += Random::Range(0, 2) == 0 ? -range : range;
    }
    mBounceGoal = currentPos;
    // A tween left over from an earlier flight would pull the icon away while it bounces.
    for (VtUITweenTransform* tween : VtUITweenTransform::GetAll(GetNode())) tween->SetEnabled(false);
    flight.Stop();
    // VtGlobalTimeMgr runs the flight, so that it goes on while the icon is inactive.
    if (VtGlobalTimeMgr* host = VtGlobalTimeMgr::Get())
        flight = host->Start(_ShowAction(SpawnGapSeconds * float(createIndex)));
}

void VtFarmingResultMove::SetValueByOther(const VtFarmingResultMove& other) {
    CopyTo(*this, other);
    tweenData.CopyTo(other.tweenData, &GetNode());
}

void VtFarmingResultMove::OnDespawned() {
    flight.Stop();
    OnActionFinished = {};
}

Routine VtFarmingResultMove::_ShowAction(float delay) {
    if (delay > 0) co_await Seconds(delay);
    glm::vec2 start = mStartPos, goal = mBounceGoal;
    float height = BounceMaxHeight, seconds = BounceSeconds;
    for (int32_t i = 0; i < BounceCount && seconds > 0; ++i) {
        co_await _Bounce(start, goal, height, seconds);
        // Each bounce starts where the last one landed and goes on in the same direction. From 0
        // to 2 with a ratio of 0.5, the next one goes from 2 to 3, and the one after it from 3 to
        // 3.5.
        start = std::exchange(goal, {goal.x + (goal.x - start.x) * BounceRangeAttenuationRatio, goal.y});
        seconds *= BounceSecondsAttenuationRatio;
        height *= BounceHeightAttenuationRatio;
    }
    if (AbsorbWaitSeconds > 0) co_await Seconds(AbsorbWaitSeconds);
    FlyToTarget();
    co_await Seconds(tweenData.Duration);
    OnComplete();
    // The callback is taken out of the field before the call, because it may return the icon to
    // the pool, and OnDespawned clears the field.
    std::exchange(OnActionFinished, {})(*this);
}

Routine VtFarmingResultMove::_Bounce(glm::vec2 start, glm::vec2 goal, float height, float seconds) {
    // The height is measured from the start of the bounce, so the first one peaks above the raised
    // starting point.
    const glm::vec2 apex{(start.x + goal.x) / 2, start.y + height};
    for (float elapsed = Clock::UnscaledFrameTime(); elapsed < seconds; elapsed += Clock::UnscaledFrameTime()) {
        const float time = elapsed / seconds;
        // Goes from 0 up to 1 at half time and back to 0. At a time of 0.25 and of 0.75 it is 0.5:
        // the icon is then equally far along the curves, first from the start and later from the
        // goal.
        const float rise = 1 - std::abs(2 * time - 1);
        const glm::vec2 ground = time <= 0.5f ? start : goal;
        SetPosition(glm::mix(ground, apex, glm::vec2(BounceMoveCurve.At(rise), BounceHeightCurve.At(rise))));
        co_await NextFrame();
    }
    // The loop ends before the time reaches 1, so the landing point is set exactly here.
    SetPosition(goal);
}

void VtFarmingResultMove::FlyToTarget() {
    // For a way of (4, 0), side is (0, -4). A pos of 0.25 and a size of 0.5 then give a control
    // point at (1, -2) from the icon. A negative size bends the curve to the other side.
    const glm::vec2 from = GetPosition(), way = mTargetPos - from, side{way.y, -way.x};
    const auto control = [&](float pos, float size) {
        return glm::vec3(from + way * std::clamp(pos, 0.0f, 1.0f) + side * size, 0);
    };
    tweenData.mFrom.Pos = {from, 0};
    tweenData.mTo.Pos = {mTargetPos, 0};
    tweenData.mBezierControl0.Pos = control(Control0Pos, Control0Size);
    tweenData.mBezierControl1.Pos = control(Control1Pos, Control1Size);
    VtUITweenTransform::Begin(GetNode(), tweenData, false);
}

glm::vec2 VtFarmingResultMove::GetPosition() const {
    return tweenData.worldSpacePos ? GetNode().GetPosition() : GetNode().GetLocalPosition();
}

void VtFarmingResultMove::SetPosition(glm::vec2 pos) {
    if (tweenData.worldSpacePos) return GetNode().SetPosition({pos, 0});
    GetNode().SetLocalPosition({pos, 0});
}
