// A countdown that calls a function each time it runs out.
#pragma once

#include "game/player/CDTimer.h"

class CDCompleteCallbackTimer : public CDTimer {
    CLASS_TYPE(CDCompleteCallbackTimer)

public:
    // Start the countdown as in CDTimer. `callback` replaces OnCompleteCallback.
    using CDTimer::InitTimer;
    void InitTimer(double remainSeconds, Callback<> callback);
    void InitTimer(Date serverTime, Date completeTime, Callback<> callback);
    void InitTimer(Date serverTime, Date completeTime, double remainSeconds, Callback<> callback);

    Callback<> OnCompleteCallback;

protected:
    void OnCompleteTimer() override { OnCompleteCallback(); }
};
