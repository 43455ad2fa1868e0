// A ring that fills while the player holds a finger on something in the field, until that is picked up. The field
// places the window over the object, starts it with the press and stops it when the press ends.
#pragma once

#include "ui/window/VtUIWindow.h"

class ProgressBar;

class VtUIWindowTimerHold final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimerHold)

public:
    // Seconds that have been held already, and that it takes.
    void StartTimer(float ShowTime = StartValue, float coolTime = 1);
    void StopTimer();

    Ref<ProgressBar> slider;

    void OnUpdateUI() override;

private:
    static constexpr float StartValue = 0.4f;
    float value = StartValue, coolTime = 1;
    bool isStart = false;
};
