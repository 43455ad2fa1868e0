/*
 * Runs the countdown to the end of the server's day and requests the new day's data when it
 * completes. isUpdateTimer gates the ticking: both functions that start the countdown set it, and
 * OnCompleteTimer clears it, so the requests aren't repeated until one of them is called again.
 */
#include "game/player/CDDailyResetTimer.h"

#include "core/time/VtUtilTime.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/startup/VtRequestLogin.h"

DESCRIBE(CDDailyResetTimer, CDTimer, FIELD(isUpdateTimer))

bool CDDailyResetTimer::SetDailyResetTimer(Date serverTime, int64_t remainMs) {
    isUpdateTimer = true;
    // A remainMs of 0 or less gives an end 5 seconds after serverTime.
    const Date end = VtUtil::AddedDateTime(serverTime, std::max(remainMs, ShortestDelayMs));
    // The old end is kept for the comparison below. An end that moves by 2 seconds returns false,
    // and one that moves by 24 hours returns true.
    const Date lastEnd = std::exchange(dayEnd, end);
    InitTimer(serverTime, end);
    return end - lastEnd > std::chrono::hours(1);  // the end of the same day varies a little from reply to reply
}

void CDDailyResetTimer::AskAgainLater() {
    constexpr double pause = 600;
    isUpdateTimer = true;
    InitTimer(pause);
}

void CDDailyResetTimer::UpdateTimer() {
    if (isUpdateTimer) CDTimer::UpdateTimer();
}

void CDDailyResetTimer::OnCompleteTimer() {
    isUpdateTimer = false;
    VtRequest::Do_ResetDailyGameData();
    VtRequest::Do_RefreshDailyMission();
    if (CDUser* me = CDUser::Mine()) me->LoginBonus->dailyReset = true;
}
