/*
 * Drains a bar over MaxTime by adding each frame's share to delta, while the label counts
 * separately in steps of game time. With MaxTime 5 the label starts at 4, because timerCount
 * starts at 1.
 */
#include "ui/tween/VtUIProgressTimer.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"

DESCRIBE(VtUIProgressTimer, Component, FIELD(MaxTime), FIELD(progressBar), FIELD(progressText))

void VtUIProgressTimer::ShowSeconds() {
    if (progressText) progressText->SetText(std::to_string(std::max(int(MaxTime - timerCount), 0)));
}

bool VtUIProgressTimer::StartTimer() {
    StopTimer();
    isStart = true;
    textTime = Clock::GameTime();
    ShowSeconds();
    return true;
}

bool VtUIProgressTimer::StopTimer() {
    isStart = false;
    delta = 0;
    timerCount = 1;
    if (progressBar) progressBar->SetValue(1);
    return false;
}

void VtUIProgressTimer::OnFrame() {
    if (!isStart) return;
    // Tested before delta grows, so the empty bar lasts until the next frame, when StopTimer
    // refills it.
    if (delta >= 1) {
        StopTimer();
        return;
    }
    delta += MaxTime > 0 ? Clock::FrameTime() / MaxTime : 1;
    if (progressBar) progressBar->SetValue(std::clamp(1 - delta, 0.0f, 1.0f));
    if (!progressText || Clock::GameTime() - textTime <= 1) return;
    textTime = Clock::GameTime();
    ++timerCount;
    ShowSeconds();
}
