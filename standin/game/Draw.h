// Weighted random draws.
#pragma once

#include <numeric>
#include <span>

#include "net/VtNetRandom.h"
#include "standin/game/Rules.h"

// Returns a random index; the weight at each index is its chance. Refuses the request if all weights are 0.
inline size_t Draw(std::span<const int32_t> weights) {
    if (std::accumulate(weights.begin(), weights.end(), int64_t(0)) < 1)
        throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    return size_t(VtNetRandom::SelectChance(weights));
}
