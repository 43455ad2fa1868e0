/*
 * Draws the gameplay numbers through CreateRandomNumber, while CreateRandomString takes its bytes
 * from Crypto.
 */
#include "net/VtNetRandom.h"

#include "engine/base/Random.h"
#include "engine/device/Crypto.h"

int32_t VtNetRandom::CreateRandomNumber(int32_t min, int32_t max) { return Random::Range(min, max); }

float VtNetRandom::CreateRandomSingle(float min, float max) {
    // The largest draw is 999,999, so the quotient reaches 1 and max itself is possible.
    return (max - min) * (float(CreateRandomNumber(0, 1'000'000)) / 999'999) + min;
}

std::string VtNetRandom::CreateRandomString(int32_t num_bytes) {
    std::string digits = Crypto::ToHex(Crypto::RandomBytes(size_t(std::max(num_bytes, 0))));
    for (char& digit : digits) digit = char(std::toupper(digit));
    return digits;
}

int32_t VtNetRandom::SelectChance(std::span<const int32_t> Chances) {
    int64_t sum = 0;
    for (int32_t weight : Chances) sum += weight;
    int32_t left = CreateRandomNumber(0, int32_t(std::clamp<int64_t>(sum, 0, INT32_MAX)));
    // Weights of 10 and 30 give draws from 0 to 39: 0 to 9 pick index 0, the rest index 1.
    for (size_t index = 0; index < Chances.size(); ++index) {
        if (left < Chances[index]) return int32_t(index);
        left -= Chances[index];
    }
    return 0;
}
