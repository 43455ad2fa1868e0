// The arithmetic for both poses and timelines. Every function accepts any number, infinity and NaN included.
#pragma once

#include <cmath>
#include <cstdint>

namespace VtSkel {

inline constexpr float radDeg = 57.2957763671875f;

struct SinCos {
    float sin, cos;
};

// Calculates the sine and cosine in double precision, but converts the angle to radians in single precision.
inline SinCos SinCosOfDegrees(float degrees) {
    const double radians = degrees * 3.1415927f / 180;
    double sin, cos;
    ::sincos(radians, &sin, &cos);
    return {float(sin), float(cos)};
}

// Returns the same value as std::fmod. For small quotients, this function is much faster.
inline float Remainder(double value, float divisor) {
    const double quotient = value / divisor;
    if (!(quotient >= 0 && quotient < 1 << 28)) return float(std::fmod(value, divisor));
    return float(std::max(value - double(int32_t(quotient)) * divisor, 0.0));  // rounding can make it negative
}

// The equivalent angle within [-180, 180].
inline float WrapDegrees(float degrees) {
    if (!(std::abs(degrees) > 180)) return degrees;
    degrees = std::fmod(degrees, 360.0f);
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}

// Rounds toward zero. Returns 0 if the number doesn't fit into an int32_t.
inline int32_t Truncate(float value) { return std::abs(value) < 2147483648.0f ? int32_t(value) : 0; }

}  // namespace VtSkel
