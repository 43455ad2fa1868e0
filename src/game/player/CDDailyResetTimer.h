// Counts down to the server's next day and then asks for that day's data. VtGlobalGameStatusMgr has the only one; the
// login reply starts it, and so does the reply to each reset.
#pragma once

#include "game/player/CDTimer.h"

class CDDailyResetTimer final : public CDTimer {
    CLASS_TYPE(CDDailyResetTimer)

public:
    // Keeps a server that answers "no time left" from being asked again without a pause.
    static constexpr int64_t ShortestDelayMs = 5000;

    // Starts the countdown. Returns whether a new day has begun since the last call.
    bool SetDailyResetTimer(Date serverTime, int64_t remainMs);
    // Call it when the reply to the reset got lost: the server may have begun the new day without telling the game.
    void AskAgainLater();
    void UpdateTimer() override;

    bool isUpdateTimer = false;  // the countdown is running

private:
    void OnCompleteTimer() override;

    Date dayEnd;  // the end of the day by the server's clock
};
