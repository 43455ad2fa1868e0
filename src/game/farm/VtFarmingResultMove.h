// Makes a reward's icon bounce a few times, rest, and then fly along a curve to its target. The template sets the
// distances, measured in the units of the icon's panel.
#pragma once

#include "engine/scene/Component.h"
#include "ui/tween/VtUITweenTransformData.h"

class VtFarmingResultMove : public Component {
    CLASS_TYPE(VtFarmingResultMove)

public:
    // Starts the flight after a delay of createIndex * SpawnGapSeconds.
    void ShowAction(int32_t createIndex, glm::vec3 currentPos, const glm::vec3& targetPos);
    // Copies the settings of another flight.
    void SetValueByOther(const VtFarmingResultMove& other);
    // Called when the icon returns to the pool. Stops the flight, because the pool will reuse the icon.
    virtual void OnDespawned();

    Callback<VtFarmingResultMove&> OnActionFinished;

    float SpawnGapSeconds = 0.1f;
    // The duration, width and height of the first bounce.
    float BounceSeconds = 0.5f;
    float BounceRandomMinRange = 1, BounceRandomMaxRange = 2;  // how far the first bounce goes to the left or right
    float BounceStartHeight = 1, BounceMaxHeight = 2;
    // The number of bounces, and how large each one is compared with the one before.
    int32_t BounceCount = 1;
    float BounceRangeAttenuationRatio = 0.5f, BounceHeightAttenuationRatio = 0.5f, BounceSecondsAttenuationRatio = 1;
    // For the rise of a bounce. The fall uses the same curves in reverse.
    Curve BounceHeightCurve = Curve::Linear(), BounceMoveCurve = Curve::Linear();
    float AbsorbWaitSeconds = 0.5f;
    // The two control points of the curve to the target. Pos is measured along the straight line to the target, and
    // Size at a right angle to this line. Both are fractions of the line's length.
    float Control0Pos = 0.25f, Control0Size = 0.5f, Control1Pos = 0.75f, Control1Size = 0.5f;
    VtUITweenTransformData tweenData;

protected:
    // Called when the icon has arrived.
    virtual void OnComplete() {}

private:
    void OnDestroyed() override { flight.Stop(); }
    Routine _ShowAction(float delay);
    Routine _Bounce(glm::vec2 start, glm::vec2 goal, float height, float seconds);
    void FlyToTarget();
    glm::vec2 GetPosition() const;
    void SetPosition(glm::vec2 pos);

    glm::vec2 mStartPos{0}, mBounceGoal{0}, mTargetPos{0};
    RoutineHandle flight;
};
