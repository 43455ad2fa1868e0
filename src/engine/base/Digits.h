// Numbers as digits, the same on every device whatever its language. Format.h gives them the patterns that
// players see; JSON and stored files use these plain forms.
#pragma once

#include <cstdint>
#include <string>

inline constexpr int floatDigits = 7;
inline constexpr int doubleDigits = 15;

// A number taken apart: 0.00125 has the digits "125" and the exponent -3, 0 has "0". No trailing zeros.
struct Decimal {
    // All the digits that it takes to tell the number apart, or at most so many.
    explicit Decimal(double value, int precision = 0);
    explicit Decimal(int64_t value);
    // Rounds to so many decimal places; a half goes away from zero.
    void Round(int places);
    // The digit that stands for 10 to a power.
    char At(int power) const { return power <= exponent && power > exponent - count ? digits[exponent - power] : '0'; }
    bool IsZero() const { return digits[0] == '0'; }

    char digits[24];
    int count = 0;
    int exponent = 0;
    bool negative = false;
};

// Writes a number with at most 7 or 15 significant digits and no trailing zeros, and returns where it ends:
// 3, 0.25, 1E+20, 1E-05. Needs room for 32 characters.
char* PutGeneral(char* to, double value, int digits);

std::string ToGeneralText(float value);
std::string ToGeneralText(double value);

// Rounds to so many decimal places; a half goes to the even neighbour.
double RoundToEven(double value, int places);
