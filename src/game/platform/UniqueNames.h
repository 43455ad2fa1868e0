// Helpers that make unique file names.
#pragma once

#include <string>

#include "engine/base/Format.h"
#include "engine/base/Random.h"

inline int32_t HashForName(std::string_view text) {
    uint32_t hash = 2166136261;
    for (const char c : text) hash = (hash ^ uint8_t(c)) * 16777619;
    return int32_t(hash);
}

// A random id in the hyphenated lower-case form of 36 characters.
inline std::string NewGuid() {
    std::string guid;
    for (int digit = 0; digit < 32; ++digit) guid += "0123456789abcdef"[Random::Index(16)];
    for (const size_t at : {20, 16, 12, 8}) guid.insert(at, 1, '-');
    return guid;
}
