// Turns a score into samples.
#pragma once

#include "Score.h"

constexpr int SAMPLE_RATE = 44100;

struct Samples {
    std::vector<float> left, right;
};

// Plays a score. Music comes out exactly as long as its score, and what rings on at its end sounds at its start, so
// that it loops without a seam. A sound ends when it has died away.
Samples Perform(const Score& score);
