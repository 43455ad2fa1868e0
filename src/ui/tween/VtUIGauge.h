// A bar that animates its changes: a gain is highlighted at once and then filled, a loss lingers and then shrinks.
#pragma once

#include "engine/ui/Curve.h"
#include "engine/ui/Sprite.h"

class VtUIGauge final : public Component {
    CLASS_TYPE(VtUIGauge)

public:
    Ref<Sprite> BackImage;   // shows the change
    Ref<Sprite> FrontImage;  // shows the amount
    bool UseColor = false;   // colours gains and losses differently
    Color UpColor{1}, DownColor{1};
    float Seconds = 0.2f;
    Curve animationCurve = Curve::Linear();
    float StartAmount = 1, GoalAmount = 1;

    // Sets the amount, from 0 to 1. The bar moves there from the amount set before; the Force version jumps.
    void SetFillAmount(float value);
    void SetFillAmountForce(float value);
    void UpdateAmount(float start, float goal);
};
