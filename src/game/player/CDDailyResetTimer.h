// Counts down to the server's next day and then asks for that day's data. VtGlobalGameStatusMgr has the only instance.
// The login reply starts the countdown, and each reply with a new day's data restarts it.
#pragma once

#include "game/player/CDTimer.h"

class CDDailyResetTimer final : public CDTimer {
    CLASS_TYPE(CDDailyResetTimer)

public:
    // The countdown is never shorter than this. Otherwise, the game would keep asking a server that answers "no time
    // left".
    static constexpr int64_t ShortestDelayMs = 5000;

    // Starts the countdown. Returns whether a new day has begun since the last call.
    bool SetDailyResetTimer(Date serverTime, int64_t remainMs);
    // Requests the reset again in ten minutes. Call this if the reply got lost: the server may have begun a new day.
    void AskAgainLater();
    void UpdateTimer() override;

    bool isUpdateTimer = false;  // the countdown is running

private:
    void OnCompleteTimer() override;

    Date dayEnd;  // the end of the day by the server's clock
};
