// Scans text eight bytes at a time, for the JSON reader and writer.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>

static_assert(std::endian::native == std::endian::little, "the first character is the lowest byte");

namespace eightBytes {

inline constexpr uint64_t ones = 0x0101010101010101, tops = 0x8080808080808080;

// Marks each zero byte of `word` by setting that byte's top bit in the result. Only the lowest set bit is reliable.
inline uint64_t Zeros(uint64_t word) { return (word - ones) & ~word & tops; }

inline uint64_t Load(const char* from) {
    uint64_t word;
    std::memcpy(&word, from, sizeof word);
    return word;
}

}  // namespace eightBytes
