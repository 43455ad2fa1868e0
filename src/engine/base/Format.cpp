/*
 * Turns values into text, alone or within a text that has numbered placeholders. FormatValues
 * copies the literal parts and hands each placeholder's value and format to FormatValue or to the
 * caller's own function. Numbers with a format go on to FormatNumber, which rewrites short forms
 * such as N2 as patterns, so that Pattern does the digit work for both. Pattern walks its text
 * twice: first to count the digit places, then to write, because the first place written depends
 * on the total.
 */
#include "engine/base/Format.h"

#include <charconv>
#include <cmath>

#include "engine/base/Date.h"
#include "engine/base/Digits.h"
#include "engine/base/Utf16.h"

namespace {

// A number pattern such as "#,0.##". A 0 always writes a digit, and a # leaves out leading and trailing zeros.
struct Pattern {
    // A view, so the pattern's characters must outlive this object.
    std::string_view text;
    int whole = 0;       // places before the point: the pattern's 0s and #s
    int decimals = 0;    // places after the point
    int leastWhole = 0;  // the fewest digits before the point: a value of 4 turns 12 into 0012
    int leastDecimals = 0;
    bool groups = false;
    bool percent = false;

    // For "#,0.0#" this finds whole 2, leastWhole 1, decimals 2 and leastDecimals 1.
    explicit Pattern(std::string_view pattern) : text(pattern) {
        bool afterPoint = false, comma = false;
        int firstZero = -1;
        ForEach([&](char c, bool isLiteral) {
            if (isLiteral) return;
            if (c == '.') afterPoint = true;
            if (c == '%') percent = true;
            if (c == ',' && whole > 0) comma = true;
            if (c != '0' && c != '#') return;
            if (afterPoint) {
                ++decimals;
                if (c == '0') leastDecimals = decimals;
                return;
            }
            // A comma counts if digit places stand on both sides of it before the point, so "#,0"
            // groups but "0,.0" does not.
            groups |= comma;
            if (c == '0' && firstZero < 0) firstZero = whole;
            ++whole;
        });
        // From the first 0 on, a # counts like a 0: "#0#" has a leastWhole of 2.
        leastWhole = firstZero < 0 ? 0 : whole - firstZero;
    }

    // Calls `visit(character, isLiteral)` for each character.
    template <class Visit>
    void ForEach(Visit visit) const {
        for (size_t i = 0; i < text.size(); ++i) {
            const char c = text[i];
            if (c == '\\' && i + 1 < text.size()) {
                visit(text[++i], true);
            } else if (c == '\'' || c == '"') {
                while (++i < text.size() && text[i] != c) visit(text[i], true);
            } else {
                visit(c, std::string_view("0#.,%").find(c) == std::string_view::npos);
            }
        }
    }

    std::string Write(Decimal number, bool showSign) const {
        // Adding 2 to the exponent multiplies by 100. It must come before rounding: 0.1234 under
        // "0.0%" becomes 12.34 and then 12.3.
        if (percent) number.exponent += number.IsZero() ? 0 : 2;
        number.Round(decimals);
        std::string result;
        // Tested after rounding, so that -0.04 under "0.0" does not come out as a negative zero.
        if (number.negative && showSign && !number.IsZero()) result += '-';

        // The pattern's first 0 or # also writes all surplus digits, so that "0" shows 123 in full.
        int power = std::max(whole, number.IsZero() ? 0 : number.exponent + 1);
        // Places above `shown` have neither a digit in the number nor a 0 in the pattern, and the
        // loop below passes over them. For 5 under "##0", `power` starts at 3 and `shown` is 1.
        const int shown = std::max(leastWhole, number.IsZero() ? 0 : number.exponent + 1);
        int placesLeft = whole, place = 0;
        bool afterPoint = false;
        ForEach([&](char c, bool isLiteral) {
            if (isLiteral || c == '%') {
                result += c;
            } else if (c == '.') {
                afterPoint = true;
            } else if (c != ',' && !afterPoint) {
                // For 1234 under "#,0", the # takes the powers 4 to 2 and writes "1,23", and the 0
                // takes the last one and writes "4".
                for (--placesLeft; power > placesLeft; --power) {
                    if (power > shown) continue;
                    result += number.At(power - 1);
                    if (groups && power > 1 && (power - 1) % 3 == 0) result += ',';
                }
            } else if (c != ',') {
                ++place;
                // The number's last digit stands at the power exponent - count + 1. For 1.5 that
                // is -1, so the second place of "0.##" is past the digits and is left out.
                const bool isPastDigits = number.IsZero() || number.exponent - number.count + 1 > -place;
                if (isPastDigits && place > leastDecimals) return;
                // The point waits for the first decimal that is written, so 5 under "0.##" gives
                // "5" without a point.
                if (place == 1) result += '.';
                result += number.At(-place);
            }
        });
        return result;
    }
};

// Formats a number by a pattern. The pattern has up to three sections, separated by semicolons: for positive numbers,
// for negative numbers and for zero.
std::string FormatByPattern(const Decimal& number, std::string_view pattern) {
    std::vector<std::string_view> sections;
    char quote = 0;
    size_t start = 0;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if (c == '\\') {
            // Passes over the escaped character, so that an escaped semicolon or quote has no
            // effect on the sections.
            ++i;
        } else if (quote ? c == quote : c == '\'' || c == '"') {
            quote = quote ? '\0' : c;
        } else if (c == ';' && !quote) {
            sections.push_back(pattern.substr(start, i - start));
            start = i + 1;
        }
    }
    sections.push_back(pattern.substr(start));
    // The choice uses the number before rounding: 0.001 under "0.0;-0.0;none" still takes the
    // first section and gives "0.0".
    if (sections.size() > 2 && number.IsZero() && !sections[2].empty())
        return Pattern(sections[2]).Write(number, false);
    // A section for negative numbers brings its own sign, so none is added: -5 under "0;(0)" gives
    // "(5)". If that section is empty, the first one is used with a minus sign.
    const bool hasOwn = number.negative && !number.IsZero() && sections.size() > 1 && !sections[1].empty();
    return Pattern(sections[hasOwn]).Write(number, !hasOwn);
}

// The format must not be empty, since its first character is read without a check.
std::string FormatNumber(const Value& value, std::string_view format) {
    if (!std::isfinite(value.ToDouble())) return value.ToString();
    const Decimal number =
        value.IsInt() ? Decimal(value.ToInt())
                      : Decimal(value.ToDouble(), value.GetKind() == Value::Kind::Float ? floatDigits : doubleDigits);
    const char kind = char(format[0] & ~0x20);  // in upper case
    int count = -1;
    const char* end = format.data() + format.size();
    // A short form is one letter, alone or with a count of up to two characters. Everything else
    // is treated as a pattern.
    const bool isStandard =
        ((format[0] | 0x20) >= 'a' && (format[0] | 0x20) <= 'z') &&
        (format.size() == 1 || (format.size() <= 3 && std::from_chars(format.data() + 1, end, count).ptr == end));
    if (!isStandard) return FormatByPattern(number, format);

    const size_t places = size_t(count < 0 ? 2 : count);
    const std::string decimals = places ? "." + std::string(places, '0') : "";
    if (kind == 'G' && count < 0) return value.ToString();
    if (kind == 'F') return FormatByPattern(number, "0" + decimals);
    if (kind == 'N') return FormatByPattern(number, "#,0" + decimals);
    if (kind == 'D' && value.IsInt()) return FormatByPattern(number, std::string(size_t(std::max(count, 1)), '0'));
    throw FormatException("Format specifier was invalid.");
}

}  // namespace

std::string FormatValue(const Value& value, std::string_view format) {
    if (value.IsNone()) return {};
    if (const Type* type = value.GetDescribedType()) {
        if (type == &TypeOf<Date>()) {
            const Date& date = *static_cast<const Date*>(value.GetDescribed());
            return format.empty() ? date.ToString() : date.Format(format);
        }
        // Enumerations are written by name for an empty format or "G", and as a number otherwise.
        if (type->kind == Kind::Enum && !format.empty() && format != "G")
            return FormatNumber(ReadInteger(*type, value.GetDescribed()), format);
    }
    return value.IsNumber() && !format.empty() ? FormatNumber(value, format) : value.ToString();
}

std::string FormatValues(std::string_view text, std::span<const Value> values, const FormatPlace& place) {
    static const FormatException malformed("Input string was not in a correct format.");
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c != '{' && c != '}') {
            result += c;
            continue;
        }
        if (i + 1 < text.size() && text[i + 1] == c) {
            result += c;
            ++i;
            continue;
        }
        const size_t close = text.find('}', i);
        if (c == '}' || close == text.npos) throw malformed;
        std::string_view inside = text.substr(i + 1, close - i - 1), format;
        // The colon is looked for before the comma, because the format may contain commas itself,
        // as in "{0:#,0}".
        if (size_t colon = inside.find(':'); colon != inside.npos) {
            format = inside.substr(colon + 1);
            inside = inside.substr(0, colon);
        }
        i = close;

        size_t index = 0;
        int width = 0;
        const char* end = inside.data() + inside.size();
        auto [after, error] = std::from_chars(inside.data(), end, index);
        if (error != std::errc()) throw malformed;
        while (after != end && *after == ' ') ++after;
        if (after != end && *after == ',') {
            do ++after;
            while (after != end && *after == ' ');
            auto [last, widthError] = std::from_chars(after, end, width);
            // The limit keeps a mistyped width from producing an enormous padding.
            if (widthError != std::errc() || std::abs(width) > 1'000'000) throw malformed;
            after = last;
            while (after != end && *after == ' ') ++after;
        }
        if (after != end) throw malformed;
        if (index >= values.size()) throw FormatException("Index must be less than the size of the argument list.");

        const std::string word = place ? place(format, values[index]) : FormatValue(values[index], format);
        // The width is compared with Utf16Length, not with the size in bytes. For "abc", a width
        // of 5 puts two spaces in front and -5 puts them behind.
        const size_t length = width ? Utf16Length(word) : 0, wanted = size_t(std::abs(width));
        const std::string padding(wanted > length ? wanted - length : 0, ' ');
        result += width > 0 ? padding + word : word + padding;
    }
    return result;
}
