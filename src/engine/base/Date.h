// A date and time in 100 ns ticks, from the year 1 to the end of 9999. It carries no time zone: the game keeps UTC, and
// converts it where Korean time is needed. Values outside the range are clamped.
#pragma once

#include <chrono>
#include <compare>

#include "engine/base/Type.h"

// A duration in ticks of 100 ns, as in Date. Standard durations convert to it: date + std::chrono::hours(9).
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

class Date {
public:
    static constexpr int64_t TICKS_AT_EPOCH = 621'355'968'000'000'000;  // 1970-01-01
    static constexpr int64_t MAX_TICKS = 3'155'378'975'999'999'999;
    // Korean standard time is always this far ahead of UTC.
    static constexpr TimeSpan KOREAN_TIME = std::chrono::hours(9);

    constexpr Date() = default;
    constexpr explicit Date(int64_t ticks) : ticks(std::clamp<int64_t>(ticks, 0, MAX_TICKS)) {}
    // Out-of-range parts carry over: a day past the month's end falls in the next month.
    Date(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static constexpr Date Max() { return Date(MAX_TICKS); }

    static Date FromUnixMilliseconds(int64_t milliseconds);
    int64_t ToUnixMilliseconds() const { return (ticks - TICKS_AT_EPOCH) / 10'000; }

    constexpr int64_t Ticks() const { return ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return int(ticks / 36'000'000'000 % 24); }
    int Minute() const { return int(ticks / 600'000'000 % 60); }
    int Second() const { return int(ticks / 10'000'000 % 60); }
    int DayOfWeek() const { return int((ticks / 864'000'000'000 + 1) % 7); }  // 0 is Sunday
    TimeSpan TimeOfDay() const { return TimeSpan(ticks % 864'000'000'000); }
    Date StartOfDay() const { return Date(ticks - TimeOfDay().count()); }

    Date operator+(TimeSpan span) const;
    Date operator-(TimeSpan span) const;
    Date& operator+=(TimeSpan span) { return *this = *this + span; }
    Date& operator-=(TimeSpan span) { return *this = *this - span; }
    TimeSpan operator-(Date other) const { return TimeSpan(ticks - other.ticks); }
    auto operator<=>(const Date&) const = default;

    // Time zone conversions.
    Date UtcToKorean() const { return *this + KOREAN_TIME; }
    Date KoreanToUtc() const { return *this - KOREAN_TIME; }

    // Formats by a pattern: yyyy yy, MM M, dd d, HH H, hh h, mm m, ss s, fff, and tt for AM or PM. Other characters,
    // quoted text and a character after a backslash are literal.
    std::string Format(std::string_view pattern, std::string_view morning = "AM",
                       std::string_view afternoon = "PM") const;
    // Month, day, year and time: 12/26/2026 08:53:37.
    std::string ToString() const { return Format("MM/dd/yyyy HH:mm:ss"); }

    // Parses a text. Returns nullopt if the text doesn't match the pattern exactly, or if the date is invalid.
    static std::optional<Date> Parse(std::string_view text, std::string_view pattern);
    // Reads a date in any of these forms, each with or without a time: 2026-12-26 08:53:37, 2026-12-26 오후 8:53:37,
    // 12/26/2026 8:53:37 PM, 2026-12-26T08:53:37.5+09:00. A text with a time zone is converted to UTC.
    static std::optional<Date> Parse(std::string_view text);

private:
    int64_t ticks = 0;
};

template <>
struct describe::Builtin<Date> {
    static constexpr Type type = Plain<Date>("Date", Kind::Other);
};
