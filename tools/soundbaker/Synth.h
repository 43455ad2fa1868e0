// Turns a musical score into audio samples.
#pragma once

#include "Score.h"

constexpr int SAMPLE_RATE = 44100;

struct Samples {
    std::vector<float> left, right;
};

// Plays a score. If the last notes of a loop outlast the loop, the rest of their sound is heard at the loop's start.
Samples Perform(const Score& score);
