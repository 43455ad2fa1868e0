// Converts times of the server and the tables, and formats times for players. The server counts Unix milliseconds,
// tables hold Korean time as text, and the game keeps UTC.
#pragma once

#include "core/time/VtTimeSystem.h"

// The time zone that decides when a day ends.
enum class eStandardTime : int32_t { Utc = 0, Kst = 1, Max = 2 };

namespace VtUtil {

inline Date UnixTimeStampToDateTime(int64_t milliseconds) { return Date::FromUnixMilliseconds(milliseconds); }
inline int64_t DateTimeToUnixTimeStamp(Date date) { return date.ToUnixMilliseconds(); }
inline Date UnixTimeStampToKstTime(int64_t milliseconds) { return UnixTimeStampToDateTime(milliseconds).UtcToKorean(); }
inline Date KstTimeToUTCTime(Date korean) { return korean.KoreanToUtc(); }
// Converts the device's local time to UTC.
inline Date LocalToUtc(Date local) { return local - (VtTimeSystem::UtcToLocal(local) - local); }
// Adds milliseconds to a date.
Date AddedDateTime(Date start, int64_t milliseconds);
// Parses a digits-only date such as 20261226085337; none for anything else.
inline std::optional<Date> stringToDateTime(std::string_view text) { return Date::Parse(text, "yyyyMMddHHmmss"); }
// Parses a table's date (Korean time, with "-" or "/") and returns it as UTC.
std::optional<Date> StringToDateTime(std::string_view text, std::string_view pattern);
// Converts a slow-down in percent to a time scale from 0 to 1.
inline float SlowPercentToTimeScale(float percent) { return 1 - std::clamp(percent, 0.0f, 100.0f) / 100; }

// Whether the server time is between two dates, inclusive. If a text is empty, returns true. If a text
// isn't a date, returns false.
bool IsAvailableByDateTime(Date start, Date end);
bool IsAvailableByDateTime(std::string_view startText, std::string_view endText);
// Whether `end` is at least a second in the future, by the server's clock.
bool IsRemainTime(Date end);
// The time of the next daily reset, in the given time zone.
Date GetNextDailyResetTime(eStandardTime standardTime);

// A duration in at most two units: "1일 3시간", "4분 10초". With isNewLine, a line break replaces the space before
// minutes or seconds.
std::string GetLabelTime(int days, int hours, int minutes, float seconds, bool isNewLine = false);
std::string GetLabelTime(int64_t seconds, bool isNewLine = false);
// Like GetLabelTime, with fractions of a second.
std::string GetLabelTimeToFloat(float seconds, bool isNewLine = false);
// The time left until `end`, as text.
std::string GetRemainTime(Date end);
// Formats a duration as 01:02:03; the hours may exceed 24.
std::string TimeToString(int64_t seconds);

// The age of a post, such as "5 minutes ago". After a day, the date and the time.
std::string GetTimelineWriteTime(Date written);
inline std::string GetTimelineWriteTime(int64_t milliseconds) {
    return GetTimelineWriteTime(UnixTimeStampToDateTime(milliseconds));
}
// The local date and time: 2026년 12월 26일 오전 08:53.
std::string GetTimeToString(Date date);
// The month and the day, such as "12월 31일" or "12/31". In texts without a slash, `gap` goes between the month and the
// day.
std::string GetMonthAndDay(Date date, std::string_view gap);
// Whole years since a birthday.
std::string GetAgeText(Date birthday);

}  // namespace VtUtil
