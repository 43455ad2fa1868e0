// Random numbers for what the game decides by chance. Main thread only.
#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace VtNetRandom {

// From min up to, but not including, max; min when there is nothing between them.
int32_t CreateRandomNumber(int32_t min, int32_t max);
// From min to max, both included, in a million steps.
float CreateRandomSingle(float min, float max);
// So many bytes that nobody can foresee, as upper-case digits, two a byte.
std::string CreateRandomString(int32_t num_bytes);
// An index, each as likely as its weight says. 0 when there is nothing to choose from.
int32_t SelectChance(std::span<const int32_t> Chances);

}  // namespace VtNetRandom
