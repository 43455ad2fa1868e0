// The countdown to the next presents for checking in. It counts from the server's time in the last reply.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDGuildRewardTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDGuildRewardTimer)

public:
    // Starts the countdown. If the time has already passed, the callback runs at once, before this function returns.
    void InitTimer(Date completeTime, Callback<> callback);
};
