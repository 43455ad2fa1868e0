// A countdown to the next reward for checking in, by the server's clock.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDGuildRewardTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDGuildRewardTimer)

public:
    // Starts the countdown. If the time has already passed, the callback runs at once, before this function returns.
    void InitTimer(Date completeTime, Callback<> callback);
};
