/*
 * Converts dates between the UTC that the game keeps, the Korean time of table texts and the local
 * time of the device, and turns dates and durations into text. The checks of periods and remaining
 * time compare with the server's clock from VtNetworkState, not the device's. Labels of durations
 * all end in the GetLabelTime that takes separate days, hours, minutes and seconds, which alone
 * decides what units are shown. Its unit words are cached until the reset below empties them.
 */
#include "core/time/VtUtilTime.h"

#include "core/diagnostics/VtDebug.h"
#include "core/Hooks.h"
#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtNetworkState.h"
#include "engine/base/Digits.h"
#include "generated/enums/Ref_GameString.h"

namespace VtUtil {

namespace {

template <class... Values>
std::string GetText(Ref_GameString id, const Values&... values) {
    return Hooks::getGameString(id, std::array<Value, sizeof...(Values)>{Value(values)...});
}

constexpr int secondsPerDay = 86'400;

// The cached name of a time unit. It stays in the language that was set at its first use.
struct UnitWord {
    Ref_GameString id;
    std::string text;
    const std::string& Get() {
        if (text.empty()) text = GetText(id);
        return text;
    }
};
UnitWord Time_DaysWord{Ref_GameString::Time_Day}, Time_HoursWord{Ref_GameString::Time_Hour};
UnitWord Time_MinutesWord{Ref_GameString::Time_Minute}, Time_SecondsWord{Ref_GameString::Time_Second};
// An empty text makes Get ask for the word again, so emptying them lets a changed language take
// effect. A further UnitWord has to be added to this list.
const VtGameReset reset(VtGameReset::Application, [] {
    for (UnitWord* word : {&Time_DaysWord, &Time_HoursWord, &Time_MinutesWord, &Time_SecondsWord}) word->text.clear();
});

int64_t WholeSeconds(TimeSpan span) { return span.count() / 10'000'000; }

std::optional<Date> ReadTableDate(std::string_view text) {
    std::optional<Date> korean = Date::Parse(text, Constants::DBC_DATE_FORMAT);
    if (!korean) {
        VtDebug::LogError(eVtDebug::GameData, "'{0}' is no date of a table: what it limits counts as closed", text);
        return std::nullopt;
    }
    return korean->KoreanToUtc();
}

}  // namespace

Date AddedDateTime(Date start, int64_t milliseconds) {
    // Limits the milliseconds, so that the multiplication can't overflow.
    constexpr int64_t most = Date::MAX_TICKS / 10'000 + 1;
    // A millisecond has 10,000 ticks. The limit is wider than the whole range of Date, so it
    // alters no sum that would still be a valid date.
    return start + TimeSpan(std::clamp(milliseconds, -most, most) * 10'000);
}

std::optional<Date> StringToDateTime(std::string_view text, std::string_view pattern) {
    std::string dashed(text);
    // Only the text gets dashes, so the pattern has to be written with them: "2024/5/31" is parsed
    // as "2024-5-31".
    std::replace(dashed.begin(), dashed.end(), '/', '-');
    std::optional<Date> korean = Date::Parse(dashed, pattern);
    return korean ? std::optional(korean->KoreanToUtc()) : std::nullopt;
}

bool IsAvailableByDateTime(Date start, Date end) {
    Date now = VtNetworkState::CalculateServerUtcNow();
    return start <= now && now <= end;
}

bool IsAvailableByDateTime(std::string_view startText, std::string_view endText) {
    if (startText.empty() || endText.empty()) return true;
    std::optional<Date> start = ReadTableDate(startText), end = ReadTableDate(endText);
    return start && end && IsAvailableByDateTime(*start, *end);
}

bool IsRemainTime(Date end) { return WholeSeconds(end - VtNetworkState::CalculateServerUtcNow()) > 0; }

// The result is in the zone asked for, so with Kst it is Korean time and not UTC. With a reset at
// 5, 04:59 gives today at 05:00, while 05:00 itself already gives tomorrow.
Date GetNextDailyResetTime(eStandardTime standardTime) {
    Date now = standardTime == eStandardTime::Kst ? VtNetworkState::CalculateServerKstNow()
                                                  : VtNetworkState::CalculateServerUtcNow();
    int hour = VtServerConstants::Get().DAILY_RESET_TIME();
    Date today = now.StartOfDay() + std::chrono::hours(hour);
    return now.Hour() < hour ? today : today + std::chrono::hours(24);
}

std::string GetLabelTime(int days, int hours, int minutes, float seconds, bool isNewLine) {
    std::string text;
    auto add = [&](const std::string& number, UnitWord& word, char separator) {
        if (!text.empty()) text += separator;
        text += number + word.Get();
    };
    // Minutes and seconds are left out if there are days. Seconds are also left out if there are hours.
    if (days) {
        add(std::to_string(days), Time_DaysWord, ' ');
        minutes = 0;
        seconds = 0;
    }
    if (hours) {
        add(std::to_string(hours), Time_HoursWord, ' ');
        seconds = 0;
    }
    char separator = isNewLine ? '\n' : ' ';
    if (minutes) add(std::to_string(minutes), Time_MinutesWord, separator);
    // A duration of zero still shows its seconds, so that the label isn't empty.
    if (seconds != 0 || text.empty()) add(ToGeneralText(seconds), Time_SecondsWord, separator);
    return text;
}

std::string GetLabelTime(int64_t seconds, bool isNewLine) {
    // 93,784 seconds leave 7,384 after one day: 2 hours, 3 minutes and 4 seconds, of which the
    // label keeps only the day and the hours.
    int rest = int(seconds % secondsPerDay);
    return GetLabelTime(int(seconds / secondsPerDay), rest / 3600, rest % 3600 / 60, float(rest % 60), isNewLine);
}

std::string GetLabelTimeToFloat(float seconds, bool isNewLine) {
    int64_t whole = int64_t(seconds);
    int rest = int(whole % secondsPerDay);
    // Rounds the fraction. Otherwise 61.3 seconds would show as a minute and 1.299999 seconds.
    const double part = RoundToEven(double(seconds) - double(whole), 3) + double(whole % 60);
    return GetLabelTime(int(whole / secondsPerDay), rest / 3600, rest % 3600 / 60, float(part), isNewLine);
}

std::string GetRemainTime(Date end) {
    return GetLabelTime(WholeSeconds(end - VtNetworkState::CalculateServerUtcNow()));
}

std::string TimeToString(int64_t seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

std::string GetTimelineWriteTime(Date written) {
    // Clocks differ slightly, so a time in the future counts as just now.
    int64_t seconds = std::max<int64_t>(1, WholeSeconds(VtNetworkState::CalculateServerUtcNow() - written));
    if (seconds < 60) return GetText(Ref_GameString::Time_Second_Ago, seconds);
    if (seconds < 3600) return GetText(Ref_GameString::Time_Minute_Ago, seconds / 60);
    // This test comes before the last line, which therefore sees less than a day: 86,399 seconds
    // give 23 hours.
    if (seconds >= secondsPerDay) return GetTimeToString(written);
    return GetText(Ref_GameString::Time_Hour_Ago, seconds / 3600);
}

std::string GetTimeToString(Date date) {
    Date local = VtTimeSystem::UtcToLocal(date);
    // The word for the year also tells which layout the language uses: Korean with gaps, slashes
    // without words, or numbers directly followed by their words.
    const std::string year = GetText(Ref_GameString::Time_Year);
    // The text tables have no words for morning and afternoon, so all languages but Korean use the 24-hour clock.
    const bool isKorean = year == "년";
    const std::string time = isKorean ? local.Format(" tt hh:mm", "오전", "오후") : local.Format(" HH:mm");
    if (year == "/") return local.Format("yyyy'/'M'/'d") + time;  // such as "2024/5/31 14:05"
    const std::string gap = isKorean ? " " : "";
    return std::to_string(local.Year()) + year + gap + std::to_string(local.Month()) +
           GetText(Ref_GameString::Time_Month) + gap + std::to_string(local.Day()) + GetText(Ref_GameString::Time_Day) +
           time;
}

// Unlike GetTimeToString, takes the date as it is, without converting it to local time.
std::string GetMonthAndDay(Date date, std::string_view gap) {
    const std::string month = GetText(Ref_GameString::Time_Month);
    const std::string text = std::to_string(date.Month()) + month;
    if (month == "/") return text + std::to_string(date.Day());
    return text + std::string(gap) + std::to_string(date.Day()) + GetText(Ref_GameString::Time_Day);
}

std::string GetAgeText(Date birthday) {
    Date now = VtTimeSystem::UtcNow();
    // The pairs compare the month first and then the day. For a birthday on 26 December 2000, 31
    // May 2024 gives 24 - 1 = 23. On the birthday itself the new year of age already counts.
    bool isBefore = std::pair(now.Month(), now.Day()) < std::pair(birthday.Month(), birthday.Day());
    return std::to_string(std::max(0, now.Year() - birthday.Year() - isBefore));
}

}  // namespace VtUtil
