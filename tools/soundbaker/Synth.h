// Turns a score into samples.
#pragma once

#include "Score.h"

constexpr int SAMPLE_RATE = 44100;

struct Samples {
    std::vector<float> left, right;
};

// Plays a score. Music and other loops are exactly as long as their scores: if notes ring on after the end, the rest is
// heard at the start. All other sounds last until they have faded.
Samples Perform(const Score& score);
