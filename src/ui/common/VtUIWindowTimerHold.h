// A ring that fills during a long press on an object in the game world, until the object is picked up. ObjectManager
// places the window over the object, and starts and stops the ring.
#pragma once

#include "ui/window/VtUIWindow.h"

class ProgressBar;

class VtUIWindowTimerHold final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimerHold)

public:
    // Shows the ring. Call this function when the press has lasted ShowTime seconds. The ring is full when the press
    // has lasted coolTime seconds.
    void StartTimer(float ShowTime = StartValue, float coolTime = 1);
    void StopTimer();

    Ref<ProgressBar> slider;

    void OnUpdateUI() override;

private:
    static constexpr float StartValue = 0.4f;
    float value = StartValue, coolTime = 1;
    bool isStart = false;
};
