// The device's clock as the game reads it. Developers can override the time and speed it up.
#pragma once

#include "engine/base/Date.h"

class VtTimeSystem {
public:
    static constexpr Date MinValue{Date::TICKS_AT_EPOCH};     // 1970-01-01
    static constexpr Date MaxValue{946'392'768'000'000'000};  // 3000-01-01, meaning "never ends"
    static constexpr TimeSpan kstSpan = Date::KOREAN_TIME;

    static VtTimeSystem& Instance();
    static Date UtcNow() { return Instance().CurrentTime(); }
    static Date KstNow() { return UtcNow() + kstSpan; }
    // The device's local time.
    static Date Now() { return UtcToLocal(UtcNow()); }
    static Date UtcToLocal(Date utc);

    Date CurrentTime() const;
    // Replaces the device's time with a custom time. If `frequent` is 2, the custom time runs at double speed.
    void SetCustomTime(Date time, double frequent);
    void SetRealTime() { _custom = false; }

private:
    bool _custom = false;
    double _frequent = 1;
    Date _dateTime;  // the custom time at the call of SetCustomTime
    Date _realTime;  // the device's time at the call of SetCustomTime
};
