/*
 * Finds the next reset on the Korean clock, converts it back to UTC, and gets the day's start by
 * stepping back 24 hours.
 */
#include "standin/game/Day.h"

#include "core/settings/VtServerConstants.h"
#include "engine/base/Date.h"

int64_t StartOfDay(Date now) { return NextDay(now) - 86'400'000; }

int64_t NextDay(Date now) {
    static const VtServerConstants constants;
    const Date korean = now.UtcToKorean();
    Date next = korean.StartOfDay() + std::chrono::hours(constants.DAILY_RESET_TIME());
    // At the exact moment of the reset the new day has begun, so the next one starts tomorrow.
    if (next <= korean) next += std::chrono::days(1);
    return next.KoreanToUtc().ToUnixMilliseconds();
}
