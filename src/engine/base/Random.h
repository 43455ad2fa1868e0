// The one source of random numbers for the game and the stand-in servers. Each thread has its own generator. Scripts
// and tests seed the main thread's generator, so that a run can be repeated. For secrets, use Crypto::RandomBytes.
#pragma once

#include <algorithm>
#include <cstdint>
#include <random>

namespace Random {

// The thread's generator, for the standard distributions and std::shuffle.
inline std::mt19937& Generator() {
    static thread_local std::mt19937 generator{std::random_device{}()};
    return generator;
}

// A random number from min to max - 1. Returns min if the range is empty.
inline int32_t Range(int32_t min, int32_t max) {
    return min < max ? std::uniform_int_distribution<int32_t>(min, max - 1)(Generator()) : min;
}
// A random number between a and b. It doesn't matter which of them is greater.
inline float Range(float a, float b) {
    return std::uniform_real_distribution<float>(std::min(a, b), std::max(a, b))(Generator());
}
// A random index into a list of `count` elements, which must not be empty.
inline size_t Index(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(Generator()); }

}  // namespace Random
