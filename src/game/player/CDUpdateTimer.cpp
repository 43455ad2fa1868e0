#include "game/player/CDUpdateTimer.h"

#include "core/time/VtUtilTime.h"

DESCRIBE(CDUpdateTimer, CDTimer, FIELD(WaitEndTime))

void CDUpdateTimer::SetUpdateTimer(Date endTime, Callback<> callback, eStandardTime standardTime) {
    if (endTime == WaitEndTime) return;
    IsWaitEndTimeFunc = std::move(callback);
    WaitEndTime = endTime;
    InitTimer(double(std::chrono::ceil<std::chrono::seconds>(endTime - GetNowDateTime(standardTime)).count()));
}

Date CDUpdateTimer::GetNowDateTime(eStandardTime standardTime) {
    return standardTime == eStandardTime::Kst ? VtTimeSystem::KstNow() : VtTimeSystem::UtcNow();
}

// Detaches the callback before calling it, so that the callback can set the next one.
void CDUpdateTimer::OnCompleteTimer() { std::exchange(IsWaitEndTimeFunc, nullptr)(); }
