#include "game/player/CDDailyResetTimer.h"

#include "core/time/VtUtilTime.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/startup/VtRequestLogin.h"

DESCRIBE(CDDailyResetTimer, CDTimer, FIELD(isUpdateTimer))

void CDDailyResetTimer::SetDailyResetTimer(Date serverTime, int64_t remainMs) {
    isUpdateTimer = true;
    InitTimer(serverTime, VtUtil::AddedDateTime(serverTime, std::max(remainMs, ShortestDelayMs)));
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
