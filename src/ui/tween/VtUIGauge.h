// A bar that shows an amount. When the amount changes, the bar highlights the difference and moves to the new amount.
#pragma once

#include "engine/ui/Curve.h"
#include "engine/ui/Sprite.h"

class VtUIGauge final : public Component {
    CLASS_TYPE(VtUIGauge)

public:
    Ref<Sprite> BackImage;   // highlights the difference between the old and the new amount
    Ref<Sprite> FrontImage;  // shows the amount
    bool UseColor = false;   // shows gains and losses in different colours
    Color UpColor{1}, DownColor{1};
    float Seconds = 0.2f;
    Curve animationCurve = Curve::Linear();
    float StartAmount = 1, GoalAmount = 1;

    // Sets the amount, from 0 to 1. SetFillAmount animates the bar. SetFillAmountForce changes the bar at once.
    void SetFillAmount(float value);
    void SetFillAmountForce(float value);
    void UpdateAmount(float start, float goal);
};
