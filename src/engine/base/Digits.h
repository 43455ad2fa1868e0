// Locale-independent number formatting, as used by JSON and stored files. Format.h formats the numbers for players.
#pragma once

#include <cstdint>
#include <string>

inline constexpr int floatDigits = 7;
inline constexpr int doubleDigits = 15;

// Decimal digits without trailing zeros, and the exponent of the first digit. For 0.00125, these are "125" and -3.
struct Decimal {
    // Rounds to `precision` digits. If that is 0, uses the fewest digits that identify the value.
    explicit Decimal(double value, int precision = 0);
    explicit Decimal(int64_t value);
    // Rounds to this many decimal places. With 0 places, 2.5 becomes 3 and -2.5 becomes -3.
    void Round(int places);
    // The digit whose place value is 10^power.
    char At(int power) const { return power <= exponent && power > exponent - count ? digits[exponent - power] : '0'; }
    bool IsZero() const { return digits[0] == '0'; }

    char digits[24];
    int count = 0;
    int exponent = 0;
    bool negative = false;
};

// Writes a number such as 3, 0.25, 1E+20 or 1E-05, with at most `digits` (7 or 15) significant digits and no trailing
// zeros. Returns the end of the text. The buffer must hold 32 characters.
char* PutGeneral(char* to, double value, int digits);

std::string ToGeneralText(float value);
std::string ToGeneralText(double value);

// Rounds to this many decimal places. With 0 places, 2.5 becomes 2 and 3.5 becomes 4.
double RoundToEven(double value, int places);
