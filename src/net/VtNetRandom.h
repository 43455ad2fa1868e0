// Random numbers for gameplay. Main thread only.
#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace VtNetRandom {

// A random number that is at least min and less than max. If there is none, returns min.
int32_t CreateRandomNumber(int32_t min, int32_t max);
// Returns a random number from min to max, both included. It is one of a million evenly spaced numbers.
float CreateRandomSingle(float min, float max);
// Secure random bytes as upper-case hex.
std::string CreateRandomString(int32_t num_bytes);
// Picks an index by weight; 0 if there is nothing to choose from.
int32_t SelectChance(std::span<const int32_t> Chances);

}  // namespace VtNetRandom
