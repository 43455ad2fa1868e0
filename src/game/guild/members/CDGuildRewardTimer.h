// The countdown to the next presents for checking in. It counts from the server's time in the last reply.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDGuildRewardTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDGuildRewardTimer)

public:
    // Calls back inside the call when the time has passed.
    void InitTimer(Date completeTime, Callback<> callback);
};
