/*
 * Reads the device's clock, or extrapolates from a custom start time.
 */
#include "core/time/VtTimeSystem.h"

#include "engine/scene/Clock.h"

VtTimeSystem& VtTimeSystem::Instance() {
    static VtTimeSystem clock;
    return clock;
}

Date VtTimeSystem::UtcToLocal(Date utc) { return utc + TimeSpan(Clock::LocalOffsetTicks(utc.Ticks())); }

Date VtTimeSystem::CurrentTime() const {
    Date device(Clock::UtcTicks());
    if (!_custom) return device;
    constexpr double most = double(Date::MAX_TICKS);
    // At `frequent` 2, ten device seconds add twenty. The clamp keeps the product within what
    // int64_t can hold.
    return _dateTime + TimeSpan(int64_t(std::clamp(double((device - _realTime).count()) * _frequent, -most, most)));
}

void VtTimeSystem::SetCustomTime(Date time, double frequent) {
    _custom = true;
    _frequent = frequent;
    _dateTime = time;
    _realTime = Date(Clock::UtcTicks());
}
