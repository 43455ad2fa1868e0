// The countdown to one moment of a season or an expedition. It counts from the server's time in the last reply.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDSeasonTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDSeasonTimer)

public:
    // Calls back inside the call when the moment has passed.
    void InitTimer(Date endTime, Callback<> callback);
    void Stop() { SetRealRemainTime(0); }
    bool IsRunning() const { return RealRemainSeconds() > 0; }
};
