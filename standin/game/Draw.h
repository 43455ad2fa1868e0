// Draws by weight.
#pragma once

#include <numeric>
#include <span>

#include "net/VtNetRandom.h"
#include "standin/game/Rules.h"

// An index of the weights. Refuses the request when the table gives nothing a chance.
inline size_t Draw(std::span<const int32_t> weights) {
    if (std::accumulate(weights.begin(), weights.end(), int64_t(0)) < 1)
        throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    return size_t(VtNetRandom::SelectChance(weights));
}
