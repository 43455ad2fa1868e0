/*
 * Shows a change of amount with two sprites: one jumps to its final fill while the other moves
 * there. From 0.3 to 0.8 the back jumps to 0.8 and the front follows; from 0.8 to 0.3 the front
 * jumps and the back follows.
 */
#include "ui/tween/VtUIGauge.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "ui/tween/VtUITweenValues.h"

DESCRIBE(VtUIGauge, Component, FIELD(BackImage), FIELD(FrontImage), FIELD(UseColor), FIELD(UpColor), FIELD(DownColor),
         FIELD(Seconds), FIELD(animationCurve), FIELD(StartAmount), FIELD(GoalAmount))

static void Fill(const Ref<Sprite>& image, float amount) {
    if (!image) return;
    // A tween still running would overwrite the new amount.
    VtUITweenSpriteAmount::Stop(image->GetNode());
    image->SetFillAmount(amount);
}

void VtUIGauge::SetFillAmount(float value) {
    if (BackImage == FrontImage) return SetFillAmountForce(value);
    // Repeating the current goal must not restart the animation.
    if (value != GoalAmount) UpdateAmount(GoalAmount, value);
}

void VtUIGauge::SetFillAmountForce(float value) {
    StartAmount = GoalAmount = value;
    Fill(BackImage, value);
    Fill(FrontImage, value);
}

void VtUIGauge::UpdateAmount(float start, float goal) {
    StartAmount = start;
    GoalAmount = goal;
    const bool grows = start < goal;
    Fill(BackImage, grows ? goal : start);
    Fill(FrontImage, grows ? start : goal);
    if (start == goal) return;
    if (const Ref<Sprite>& moving = grows ? FrontImage : BackImage)
        VtUITweenSpriteAmount::Begin(moving->GetNode(), Seconds, start, goal).animationCurve = animationCurve;
    if (UseColor && BackImage) BackImage->SetColor(grows ? UpColor : DownColor);
}
