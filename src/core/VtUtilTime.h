// Times of the server and of the tables, and the words in which players read them. The server counts Unix milliseconds,
// tables hold Korean time as text, and the game keeps UTC.
#pragma once

#include "core/VtTimeSystem.h"

// The clock by which a day ends.
enum class eStandardTime : int32_t { Utc = 0, Kst = 1, Max = 2 };

namespace VtUtil {

inline Date UnixTimeStampToDateTime(int64_t milliseconds) { return Date::FromUnixMilliseconds(milliseconds); }
inline int64_t DateTimeToUnixTimeStamp(Date date) { return date.ToUnixMilliseconds(); }
inline Date UnixTimeStampToKstTime(int64_t milliseconds) { return UnixTimeStampToDateTime(milliseconds).UtcToKorean(); }
inline Date KstTimeToUTCTime(Date korean) { return korean.KoreanToUtc(); }
// A date so many milliseconds later.
Date AddedDateTime(Date start, int64_t milliseconds);
// A text of digits alone: 20261226085337. None when it is anything else.
inline std::optional<Date> stringToDateTime(std::string_view text) { return Date::Parse(text, "yyyyMMddHHmmss"); }
// A table's date, Korean time that may have "/" for "-", as UTC.
std::optional<Date> StringToDateTime(std::string_view text, std::string_view pattern);
// How fast time runs when it is slowed down by so many percent.
inline float SlowPercentToTimeScale(float percent) { return 1 - std::clamp(percent, 0.0f, 100.0f) / 100; }

// Whether the server's now lies between two moments, both included. Of a table's dates, an empty one means always, and
// an unreadable one never.
bool IsAvailableByDateTime(Date start, Date end);
bool IsAvailableByDateTime(std::string_view startText, std::string_view endText);
// Whether at least a second is left.
bool IsRemainTime(Date end);
// When the daily counts start anew.
Date GetNextDailyResetTime(eStandardTime standardTime);

// A duration in its two largest units that matter: "1일 3시간", "4분 10초". The flag puts what follows the hours on a
// line of its own.
std::string GetLabelTime(int days, int hours, int minutes, float seconds, bool isNewLine = false);
std::string GetLabelTime(int64_t seconds, bool isNewLine = false);
// The same with fractions of a second.
std::string GetLabelTimeToFloat(float seconds, bool isNewLine = false);
// The time until a moment.
std::string GetRemainTime(Date end);
// 01:02:03, with as many hours as there are.
std::string TimeToString(int64_t seconds);

// When something was written: how long ago on the same day, else the date.
std::string GetTimelineWriteTime(Date written);
inline std::string GetTimelineWriteTime(int64_t milliseconds) {
    return GetTimelineWriteTime(UnixTimeStampToDateTime(milliseconds));
}
// The date and time of day where the device is: 2026년 12월 26일 오전 08:53.
std::string GetTimeToString(Date date);
// Whole years since a birthday.
std::string GetAgeText(Date birthday);

}  // namespace VtUtil
