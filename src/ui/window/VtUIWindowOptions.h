// The options that windows and modes have in the tables of "UI_Main".
#pragma once

#include "core/scene/VtUtilObject.h"

// These enumerations are declared here, but defined elsewhere. If they were defined here, each new value would
// recompile nearly every source file.
enum class eVtUIMode : int32_t;
enum class eVtWindowGroup : int32_t;
enum class eVtWindowType : int32_t;

// Kinds of builds and logins. A window or mode doesn't open if one of its flags matches the current build or login.
enum class eVtUILimitOption : int32_t {
    None = 0,
    IOS = 1,
    AOS = 2,
    Local = 4,
    Dev = 8,
    Alpha = 16,
    QA = 32,
    Beta = 64,
    Live = 128,
    LoginDevice = 256,  // players without an account
    LoginOrrin = 512    // players who log in through the Orrin messenger
};
ENUM_TYPE(eVtUILimitOption)
ENUM_TYPE(eVtPerformanceOption)  // what isn't drawn or updated behind a window

constexpr eVtUILimitOption operator|(eVtUILimitOption a, eVtUILimitOption b) {
    return eVtUILimitOption(int32_t(a) | int32_t(b));
}
constexpr eVtUILimitOption operator&(eVtUILimitOption a, eVtUILimitOption b) {
    return eVtUILimitOption(int32_t(a) & int32_t(b));
}
constexpr eVtPerformanceOption operator|(eVtPerformanceOption a, eVtPerformanceOption b) {
    return eVtPerformanceOption(uint32_t(a) | uint32_t(b));
}
constexpr eVtPerformanceOption operator&(eVtPerformanceOption a, eVtPerformanceOption b) {
    return eVtPerformanceOption(uint32_t(a) & uint32_t(b));
}
