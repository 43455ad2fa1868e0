// Turns a score into samples.
#pragma once

#include "Score.h"

constexpr int SAMPLE_RATE = 44100;

struct Samples {
    std::vector<float> left, right;
};

// Plays a score. If the last notes of a loop ring on after its end, the rest of their sound is heard at its start.
Samples Perform(const Score& score);
