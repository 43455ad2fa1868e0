// Calls a function once when a date and time has come, such as the end of a season or of an expedition.
#pragma once

#include "game/player/CDTimer.h"

enum class eStandardTime : int32_t;

class CDUpdateTimer : public CDTimer {
    CLASS_TYPE(CDUpdateTimer)

public:
    // Waits for endTime on the UTC or the Korean clock. If it has passed, the callback runs inside this call. Does
    // nothing when the end time is the one that was set last.
    void SetUpdateTimer(Date endTime, Callback<> callback, eStandardTime standardTime);
    // Replaces the callback only.
    void SetFuncWaitEndTime(Callback<> callback) { IsWaitEndTimeFunc = std::move(callback); }
    static Date GetNowDateTime(eStandardTime standardTime);

    Date WaitEndTime;

protected:
    void OnCompleteTimer() override;

private:
    Callback<> IsWaitEndTimeFunc;
};
