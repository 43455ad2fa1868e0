/*
 * Turns tick counts into calendar parts and text, and back. Calendar gives the date part, while
 * the time of day comes from plain division of the ticks. Both parsers run a Scanner over the text
 * to fill a Parts, whose ToDate then validates the parts and builds the Date. One parser is led by
 * a pattern, the other works out the layout from the text. Format walks its pattern by runs of
 * equal letters. Dates outside the range are clamped, while text that can't be read gives nullopt.
 */
#include "engine/base/Date.h"

#include <charconv>

namespace {

using std::chrono::days;

constexpr int64_t ticksPerDay = 864'000'000'000;
constexpr int64_t ticksPerSecond = 10'000'000;

// Division truncates towards zero, so ticks before 1970 are first lowered by a day less one tick
// to round down. One tick before the epoch gives -864,000,000,000 / 864,000,000,000 = -1, which is
// 1969-12-31. Without this it would be 1970-01-01.
std::chrono::year_month_day Calendar(int64_t ticks) {
    return std::chrono::sys_days(
        days((ticks - Date::TICKS_AT_EPOCH - (ticks < Date::TICKS_AT_EPOCH ? ticksPerDay - 1 : 0)) / ticksPerDay));
}

struct Parts {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int64_t fraction = 0;
    int half = -1;  // 0 before noon, 1 after it

    std::optional<Date> ToDate() const {
        int hours = hour;
        if (half >= 0) {
            if (hour < 1 || hour > 12) return std::nullopt;
            // 12 AM gives 12 % 12 + 0 = 0, 12 PM gives 12 and 8 PM gives 20.
            hours = hour % 12 + half * 12;
        }
        std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                         std::chrono::day(unsigned(day))};
        // This check comes before the constructor, which would carry February 30 over into March
        // instead of rejecting it. Negative parts can't come from a Scanner, because it reads no
        // sign.
        if (year < 1 || year > 9999 || !date.ok() || hours > 23 || minute > 59 || second > 59) return std::nullopt;
        return Date(year, month, day, hours, minute, second) + TimeSpan(fraction);
    }
};

// Takes the parts of a date off the front of a text.
struct Scanner {
    // The text still to be read. A failed Take, TakeAny or Number leaves it as it was, so the
    // caller can try something else.
    std::string_view rest;

    bool Take(std::string_view word) {
        if (!rest.starts_with(word)) return false;
        rest.remove_prefix(word.size());
        return true;
    }
    bool TakeAny(std::string_view letters) {
        if (rest.empty() || letters.find(rest[0]) == letters.npos) return false;
        rest.remove_prefix(1);
        return true;
    }
    // Takes a number that has at least `least` and at most `most` digits. Returns how many digits it took, or 0 if
    // there is no such number.
    int Number(int least, int most, int& number) {
        int count = 0;
        number = 0;
        for (; count < most && size_t(count) < rest.size() && rest[size_t(count)] >= '0' && rest[size_t(count)] <= '9';
             ++count)
            number = number * 10 + (rest[size_t(count)] - '0');
        if (count < least) return 0;
        rest.remove_prefix(size_t(count));
        return count;
    }
    void Blanks() {
        while (TakeAny(" ")) {
        }
    }
    // Leaves `half` alone if there is no marker, so that it can be called both before and after
    // the time.
    void Half(int& half) {
        Blanks();
        for (const char* word : {"AM", "am", "오전", "午前"})
            if (Take(word)) half = 0;
        for (const char* word : {"PM", "pm", "오후", "午後"})
            if (Take(word)) half = 1;
        Blanks();
    }
    // Takes the digits after the decimal point of the seconds. Digits after the seventh are ignored.
    bool Fraction(int64_t& ticks) {
        int64_t unit = ticksPerSecond;
        // The first digit is worth 1,000,000 ticks and the seventh 1, so .5 adds 5,000,000. After
        // that the unit is 0: digits are still taken, but add nothing.
        for (int digit; Number(1, 1, digit);) ticks += digit * (unit /= 10);
        return unit != ticksPerSecond;
    }
};

}  // namespace

Date::Date(int year, int month, int day, int hour, int minute, int second) {
    // Month 13 becomes January of the next year, and month 0 December of the year before. The last
    // term rounds the division down for negative months.
    int months = month - 1, years = year + months / 12 - (months % 12 < 0);
    if (years < 1 || years > 9999) {
        ticks = years < 1 ? 0 : MAX_TICKS;
        return;
    }
    std::chrono::sys_days first =
        std::chrono::year(years) / std::chrono::month(unsigned((months % 12 + 12) % 12 + 1)) / 1;
    // Days and times are added as plain amounts to the first of the month, so April 31 becomes May
    // 1, and day 0 is the last day of the month before.
    int64_t seconds = (first.time_since_epoch().count() + int64_t(day) - 1) * 86'400 + int64_t(hour) * 3'600 +
                      int64_t(minute) * 60 + second;
    *this = Date(TICKS_AT_EPOCH + seconds * ticksPerSecond);
}

Date Date::FromUnixMilliseconds(int64_t milliseconds) {
    // The limits are in milliseconds, so that clamping can come before the multiplication, which
    // could otherwise overflow.
    constexpr int64_t first = -TICKS_AT_EPOCH / 10'000, last = (MAX_TICKS - TICKS_AT_EPOCH) / 10'000;
    if (milliseconds > last) return Max();
    return Date(TICKS_AT_EPOCH + std::max(milliseconds, first) * 10'000);
}

int Date::Year() const { return int(Calendar(ticks).year()); }
int Date::Month() const { return int(unsigned(Calendar(ticks).month())); }
int Date::Day() const { return int(unsigned(Calendar(ticks).day())); }

Date Date::operator+(TimeSpan span) const {
    int64_t sum;
    // The Date constructor clamps a sum outside the range, but a sum that overflows 64 bits must
    // be caught here.
    if (__builtin_add_overflow(ticks, span.count(), &sum)) return span.count() > 0 ? Max() : Date();
    return Date(sum);
}

Date Date::operator-(TimeSpan span) const {
    int64_t difference;
    if (__builtin_sub_overflow(ticks, span.count(), &difference)) return span.count() < 0 ? Max() : Date();
    return Date(difference);
}

std::string Date::Format(std::string_view pattern, std::string_view morning, std::string_view afternoon) const {
    std::string text;
    auto number = [&](int value, size_t width) {
        std::string digits = std::to_string(value);
        if (digits.size() < width) text.append(width - digits.size(), '0');
        text += digits;
    };
    auto date = Calendar(ticks);
    for (size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        if (c == '\'' || c == '"') {
            size_t close = std::min(pattern.find(c, i + 1), pattern.size());
            text += pattern.substr(i + 1, close - i - 1);
            i = close + 1;
            continue;
        }
        if (c == '\\' && i + 1 < pattern.size()) {
            text += pattern[i + 1];
            i += 2;
            continue;
        }
        size_t count = std::min(pattern.find_first_not_of(c, i), pattern.size()) - i;
        i += count;
        switch (c) {
            case 'y':
                number(count > 2 ? int(date.year()) : int(date.year()) % 100, count);
                break;
            case 'M':
                number(int(unsigned(date.month())), std::min<size_t>(count, 2));
                break;
            case 'd':
                number(int(unsigned(date.day())), std::min<size_t>(count, 2));
                break;
            case 'H':
                number(Hour(), std::min<size_t>(count, 2));
                break;
            case 'h':
                // Hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 % 12 + 1 = 1.
                number((Hour() + 11) % 12 + 1, std::min<size_t>(count, 2));
                break;
            case 'm':
                number(Minute(), std::min<size_t>(count, 2));
                break;
            case 's':
                number(Second(), std::min<size_t>(count, 2));
                break;
            case 't':
                text += Hour() < 12 ? morning : afternoon;
                break;
            case 'f': {
                // Adding a second puts a 1 in front, which keeps the leading zeros: 500,000 ticks
                // become 10500000, from which fff takes 050.
                std::string digits = std::to_string(ticksPerSecond + ticks % ticksPerSecond);
                text += digits.substr(1, count);
                break;
            }
            default:
                text.append(count, c);
        }
    }
    return text;
}

// Uses the letters of Format, but here quotes and backslashes just match themselves. Parts that
// the pattern lacks keep the defaults in Parts.
std::optional<Date> Date::Parse(std::string_view text, std::string_view pattern) {
    Parts parts;
    Scanner in{text};
    for (size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        size_t count = std::min(pattern.find_first_not_of(c, i), pattern.size()) - i;
        i += count;
        // M takes one or two digits, but MM exactly two.
        int least = int(count), most = std::max(least, 2);
        bool read = true;
        switch (c) {
            case 'y':
                read = in.Number(least, std::max(least, 4), parts.year);
                break;
            case 'M':
                read = in.Number(least, most, parts.month);
                break;
            case 'd':
                read = in.Number(least, most, parts.day);
                break;
            case 'H':
            case 'h':
                read = in.Number(least, most, parts.hour);
                break;
            case 'm':
                read = in.Number(least, most, parts.minute);
                break;
            case 's':
                read = in.Number(least, most, parts.second);
                break;
            case 'f':
                read = in.Fraction(parts.fraction);
                break;
            case 't':
                in.Half(parts.half);
                read = parts.half >= 0;
                break;
            default:
                read = in.Take(std::string(count, c));
        }
        if (!read) return std::nullopt;
    }
    return in.rest.empty() ? parts.ToDate() : std::nullopt;
}

std::optional<Date> Date::Parse(std::string_view text) {
    Parts parts;
    Scanner in{text};
    in.Blanks();
    int numbers[3], digits[3];
    for (int i = 0; i < 3; ++i) {
        digits[i] = in.Number(1, 4, numbers[i]);
        if (!digits[i]) return std::nullopt;
        // The separator after the third number is optional, so a date may also end in one, as in
        // 2026. 12. 26.
        bool separated = in.TakeAny("-/.");
        if (!separated && i < 2) return std::nullopt;
        in.Blanks();
    }
    // The year is the number written with four digits. Its place tells year-month-day from
    // month/day/year.
    if (digits[0] == 4) {
        parts.year = numbers[0], parts.month = numbers[1], parts.day = numbers[2];
    } else if (digits[2] == 4) {
        parts.month = numbers[0], parts.day = numbers[1], parts.year = numbers[2];
    } else {
        return std::nullopt;
    }

    TimeSpan ahead{0};  // how far the text's time zone is ahead of UTC
    in.TakeAny("T");
    in.Half(parts.half);
    if (!in.rest.empty()) {
        if (!in.Number(1, 2, parts.hour) || !in.Take(":") || !in.Number(1, 2, parts.minute)) return std::nullopt;
        if (in.Take(":") && !in.Number(1, 2, parts.second)) return std::nullopt;
        if (in.Take(".") && !in.Fraction(parts.fraction)) return std::nullopt;
        in.Half(parts.half);
        bool east = in.Take("+");
        if (east || in.Take("-")) {
            int hours, minutes;
            if (!in.Number(2, 2, hours) || !in.Take(":") || !in.Number(2, 2, minutes)) return std::nullopt;
            ahead = std::chrono::minutes((hours * 60 + minutes) * (east ? 1 : -1));
        } else {
            in.Take("Z");
        }
    }
    if (!in.rest.empty()) return std::nullopt;
    // The offset is subtracted only after the parts are validated. 2026-12-26T08:53:37+09:00
    // becomes 2026-12-25 23:53:37, and a text without a time zone stays as it is.
    std::optional<Date> date = parts.ToDate();
    return date ? std::optional(*date - ahead) : std::nullopt;
}
