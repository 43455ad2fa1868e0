// A bar that shows how long an NPC still waits for the player's answer or tap. A label can count down the seconds.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

class VtUIProgressTimer final : public Component {
    CLASS_TYPE(VtUIProgressTimer)

public:
    float MaxTime = 0;
    Ref<ProgressBar> progressBar;
    Ref<Label> progressText;  // may be null

    // Starts or restarts the timer. Returns true.
    bool StartTimer();
    // Stops the timer and refills the bar. The label keeps its text. Returns false.
    bool StopTimer();
    bool IsStarted() const { return isStart; }

protected:
    void OnFrame() override;

private:
    void ShowSeconds();

    bool isStart = false;
    float delta = 0;       // the elapsed fraction
    double textTime = 0;   // when the label changed last
    float timerCount = 1;  // the label shows MaxTime - timerCount
};
