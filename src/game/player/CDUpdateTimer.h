// Calls a function once, at a given date and time, such as the end of a season or of an expedition.
#pragma once

#include "game/player/CDTimer.h"

enum class eStandardTime : int32_t;

class CDUpdateTimer : public CDTimer {
    CLASS_TYPE(CDUpdateTimer)

public:
    // Calls the callback at endTime, or at once if endTime has passed. Does nothing if endTime is the same as before.
    void SetUpdateTimer(Date endTime, Callback<> callback, eStandardTime standardTime);
    // Replaces only the callback, and keeps the end time.
    void SetFuncWaitEndTime(Callback<> callback) { IsWaitEndTimeFunc = std::move(callback); }
    static Date GetNowDateTime(eStandardTime standardTime);

    Date WaitEndTime;

protected:
    void OnCompleteTimer() override;

private:
    Callback<> IsWaitEndTimeFunc;
};
