/*
 * Advances a slider with the frame time between StartTimer and StopTimer; the window stays open
 * when the slider is full, until StopTimer closes it.
 */
#include "ui/common/VtUIWindowTimerHold.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Slider.h"

DESCRIBE(VtUIWindowTimerHold, VtUIWindow, FIELD(slider))

void VtUIWindowTimerHold::StartTimer(float ShowTime, float wantedCoolTime) {
    ShowWindow();
    // With ShowTime 0.4 and coolTime 1, the first update shows slightly more than 40%.
    value = ShowTime;
    coolTime = wantedCoolTime;
    isStart = true;
}

void VtUIWindowTimerHold::StopTimer() {
    if (!isStart) return;
    isStart = false;
    value = StartValue;
    if (slider) slider->SetValue(value);
    CloseWindow();
}

void VtUIWindowTimerHold::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!isStart || value > coolTime) return;
    value += Clock::FrameTime();
    if (slider) slider->SetValue(coolTime > 0 ? value / coolTime : 1);
}
