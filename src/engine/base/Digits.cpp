/*
 * Turns numbers into decimal digits, rounds them and writes them as text. Decimal takes its digits
 * from std::to_chars and drops trailing zeros. PutGeneral lays such digits out in plain or
 * scientific form, and both ToGeneralText overloads wrap it. Decimal::Round works on the digits
 * and rounds halves away from zero, while RoundToEven works on the double itself.
 */
#include "engine/base/Digits.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

namespace {

char* Put(char* to, std::string_view text) {
    return static_cast<char*>(std::memcpy(to, text.data(), text.size())) + text.size();
}

}  // namespace

Decimal::Decimal(double value, int precision) : negative(std::signbit(value)) {
    char text[40];
    value = std::fabs(value);
    const char* end =
        precision ? std::to_chars(text, text + sizeof text, value, std::chars_format::scientific, precision - 1).ptr
                  : std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
    const char* from = text;
    // The value must be finite: this loop runs until the 'e', which infinity and NaN don't have.
    for (; *from != 'e'; ++from)
        if (*from != '.') digits[count++] = *from;
    std::from_chars(from + (from[1] == '+' ? 2 : 1), end, exponent);
    while (count > 1 && digits[count - 1] == '0') --count;
}

Decimal::Decimal(int64_t value) : negative(value < 0) {
    // Negating as unsigned also works for the lowest int64_t, whose positive value wouldn't fit.
    count = int(std::to_chars(digits, digits + sizeof digits, negative ? 0 - uint64_t(value) : uint64_t(value)).ptr -
                digits);
    exponent = count - 1;
    while (count > 1 && digits[count - 1] == '0') --count;
}

void Decimal::Round(int places) {
    // The number of digits that stay. For 0.00125 and 4 places it is -3 + 1 + 4 = 2, so 12 is kept
    // and the 5 makes it 13, which is 0.0013.
    const int kept = exponent + 1 + places;
    if (kept >= count) return;
    const bool up = kept >= 0 && digits[kept] >= '5';
    count = std::max(kept, 0);
    if (up) {
        while (count > 0 && digits[count - 1] == '9') --count;
        if (count > 0) {
            ++digits[count - 1];
        } else {
            // No digit is left to raise. So 9.96 with 1 place becomes a 1 with exponent 1, which
            // is 10.
            digits[count++] = '1';
            ++exponent;
        }
    }
    while (count > 0 && digits[count - 1] == '0') --count;
    if (count > 0) return;
    digits[count++] = '0';
    exponent = 0;
}

char* PutGeneral(char* to, double value, int digits) {
    if (std::isnan(value)) return Put(to, "NaN");
    if (std::signbit(value)) {
        *to++ = '-';
        value = -value;
    }
    if (std::isinf(value)) return Put(to, "Infinity");
    if (value < (digits == floatDigits ? 1e7 : 1e15) && value == std::trunc(value))
        return std::to_chars(to, to + 16, int64_t(value)).ptr;

    // Rounding a double is slow, so first try the shortest digits that identify it. If there are few enough of these,
    // rounding would give the same digits. This isn't true for a denormal number: its shortest digits are "5E-324", but
    // the rounded ones are "4.94065645841247E-324".
    Decimal number(value, digits == floatDigits || value < std::numeric_limits<double>::min() ? digits : 0);
    // Starts again from the value rather than from its shortest digits, so that it is rounded only
    // once.
    if (number.count > digits) number = Decimal(value, digits);
    const char* from = number.digits;
    int count = number.count, exponent = number.exponent;

    if (exponent < -4 || exponent >= digits) {
        *to++ = *from;
        if (count > 1) {
            *to++ = '.';
            to = Put(to, {from + 1, size_t(count - 1)});
        }
        to = Put(to, exponent < 0 ? "E-" : "E+");
        if (std::abs(exponent) < 10) *to++ = '0';
        return std::to_chars(to, to + 4, std::abs(exponent)).ptr;
    }
    if (exponent < 0) {
        // An exponent of -3 takes the first 4 characters, 0.00, and the digits follow.
        to = Put(to, {"0.000", size_t(1 - exponent)});
        return Put(to, {from, size_t(count)});
    }
    int whole = std::min(count, exponent + 1);
    to = Put(to, {from, size_t(whole)});
    for (int i = count; i <= exponent; ++i) *to++ = '0';
    if (whole == count) return to;
    *to++ = '.';
    return Put(to, {from + whole, size_t(count - whole)});
}

std::string ToGeneralText(float value) {
    char text[32];
    return {text, PutGeneral(text, value, floatDigits)};
}

std::string ToGeneralText(double value) {
    char text[32];
    return {text, PutGeneral(text, value, doubleDigits)};
}

double RoundToEven(double value, int places) {
    const double scale = std::pow(10.0, places);
    const double scaled = value * scale;
    // std::nearbyint rounds halves to even in the default rounding mode. If scaling overflows, the
    // value comes back unchanged.
    return std::isfinite(scaled) ? std::nearbyint(scaled) / scale : value;
}
