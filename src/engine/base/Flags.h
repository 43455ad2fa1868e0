// A helper for enumerations whose values are bits.
#pragma once

#include <cstdint>

// Whether any bit of the flag is set.
template <class Flags>
constexpr bool HasFlag(Flags flags, Flags flag) {
    return (uint64_t(flags) & uint64_t(flag)) != 0;
}
