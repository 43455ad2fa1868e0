// The countdown to the next presents for checking in. It counts from the server's time in the last reply.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDGuildRewardTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDGuildRewardTimer)

public:
    // If the time has already passed, it calls back at once, before it returns.
    void InitTimer(Date completeTime, Callback<> callback);
};
