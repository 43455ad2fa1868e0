// Turns a score into samples.
#pragma once

#include "Score.h"

constexpr int SAMPLE_RATE = 44100;

struct Samples {
    std::vector<float> left, right;
};

// Plays a score. If notes of a loop ring on after the end, the rest is heard at the start.
Samples Perform(const Score& score);
