// A bar that shows how it changes: what is gained lights up at once and is filled, what is lost stays for a moment and
// shrinks away.
#pragma once

#include "engine/ui/Curve.h"
#include "engine/ui/Sprite.h"

class VtUIGauge final : public Component {
    CLASS_TYPE(VtUIGauge)

public:
    Ref<Sprite> BackImage;   // the change
    Ref<Sprite> FrontImage;  // the amount
    bool UseColor = false;   // the change has a colour by its direction
    Color UpColor{1}, DownColor{1};
    float Seconds = 0.2f;
    Curve animationCurve = Curve::Linear();
    float StartAmount = 1, GoalAmount = 1;

    // From 0 to 1. Runs there from the present goal, or is there at once.
    void SetFillAmount(float value);
    void SetFillAmountForce(float value);
    void UpdateAmount(float start, float goal);
};
